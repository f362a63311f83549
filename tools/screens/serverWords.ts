/** Texts from the server: names, songs, and its own messages. They aren't the app's to translate. */
export class ServerWords {
  readonly #lines = new Set<string>()

  async hear(answer: Response): Promise<void> {
    if (!/json/.test(answer.headers.get('content-type') ?? '')) return
    this.#remember(await answer.clone().json())
  }

  #remember(value: unknown): void {
    if (typeof value === 'string') {
      for (const line of value.split('\n')) if (line.trim()) this.#lines.add(line.trim())
    } else if (value && typeof value === 'object') {
      Object.values(value).forEach((one) => this.#remember(one))
    }
  }

  /** Tells whether the server has sent exactly this text. */
  has(text: string): boolean {
    return this.#lines.has(text)
  }

  /** Removes the server's texts from a text. If the text is only a part of one of these, nothing is left. */
  takeFrom(text: string): string {
    const lines = [...this.#lines]
    const tag = text.replace(/^#/, '').toLowerCase()
    if (lines.some((line) => line.includes(text) || line.toLowerCase().includes(tag))) return ''
    return lines
      .filter((line) => text.includes(line))
      .toSorted((a, b) => b.length - a.length)
      .reduce((left, line) => left.replaceAll(line, ''), text)
  }
}
