/** Draws pictures in a worker, so that the page stays responsive. */
import { drawPosters, type Poster, type PosterPictures } from './poster'
import { drawTextImage, type TextImage } from './textImage'

export type DrawingRequest =
  | { id: number; poster: Poster }
  | { id: number; text: TextImage }
  /** Pictures for all posters that follow. Sending them with each would take as long as drawing. */
  | { pictures: PosterPictures }
  /** Stops the request with this id. */
  | { dropped: number }

/** The answers to a request: each finished picture, and then `isDone` or a failure. */
export type DrawingMessage = { id: number } & (
  | { picture: Blob }
  | { isDone: true }
  | { failure: string }
)

const answer = (message: DrawingMessage) => postMessage(message)

let pictures: PosterPictures = {}
/** Requests that are still needed. */
const wanted = new Set<number>()

async function draw(request: Extract<DrawingRequest, { id: number }>): Promise<void> {
  const { id } = request
  wanted.add(id)
  if ('text' in request) answer({ id, picture: await drawTextImage(request.text) })
  else {
    for await (const picture of drawPosters(request.poster, pictures)) {
      if (!wanted.has(id)) return
      answer({ id, picture })
    }
  }
  wanted.delete(id)
  answer({ id, isDone: true })
}

addEventListener('message', ({ data }: MessageEvent<DrawingRequest>) => {
  if ('pictures' in data) return void (pictures = data.pictures)
  if ('dropped' in data) return void wanted.delete(data.dropped)
  draw(data).catch((error: unknown) => answer({ id: data.id, failure: String(error) }))
})
