/** What the server said: names, songs, and its own words. Whatever stands in them isn't the app's. */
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

  /** Word for word. */
  has(text: string): boolean {
    return this.#lines.has(text)
  }

  /** What is left of a text without them: nothing, when it is a piece of them. */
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
