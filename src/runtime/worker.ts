/** Helps workers to answer the page. */
type Answer = (message: unknown, transfer?: Transferable[]) => void

export function answerPage<Question>(handler: (question: Question, answer: Answer) => void): void {
  const answer: Answer = (message, transfer = []) => postMessage(message, { transfer })
  addEventListener('message', ({ data }: MessageEvent<Question>) => handler(data, answer))
}
