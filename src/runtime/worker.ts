type Answer = (message: unknown, transfer?: Transferable[]) => void

/** Calls the handler for each message from the page, in a worker. `answer` sends a message back. */
export function answerPage<Question>(handler: (question: Question, answer: Answer) => void): void {
  const answer: Answer = (message, transfer = []) => postMessage(message, { transfer })
  addEventListener('message', ({ data }: MessageEvent<Question>) => handler(data, answer))
}
