/** Draws beside the page, whose frames would wait for each picture. */
import { drawPosters, type Poster } from './poster'
import { drawTextImage, type TextImage } from './textImage'

export type DrawingRequest = { id: number } & ({ poster: Poster } | { text: TextImage })

/** One picture after the other, then the end. */
export type DrawingMessage = { id: number } & (
  | { picture: Blob }
  | { isDone: true }
  | { failure: string }
)

const answer = (message: DrawingMessage) => postMessage(message)

async function draw(request: DrawingRequest): Promise<void> {
  const { id } = request
  if ('text' in request) answer({ id, picture: await drawTextImage(request.text) })
  else for await (const picture of drawPosters(request.poster)) answer({ id, picture })
  answer({ id, isDone: true })
}

addEventListener('message', ({ data }: MessageEvent<DrawingRequest>) => {
  draw(data).catch((error: unknown) => answer({ id: data.id, failure: String(error) }))
})
