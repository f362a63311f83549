/** Reverb: echoes that lose their brightness. */
class Echo {
  /**
   * A ring buffer: the slot at `position` was written exactly `line.length` calls ago, so it has
   * to be read before it is overwritten.
   */
  private readonly line: Float32Array
  private position = 0
  private dull = 0
  private readonly feedback: number

  constructor(length: number, feedback: number) {
    this.line = new Float32Array(length)
    this.feedback = feedback
  }

  next(input: number): number {
    const output = this.line[this.position]!
    // Moves 62% of the way towards the new output, which smooths fast changes. Only this smoothed
    // signal is fed back, so each round sounds darker than the last.
    this.dull += (output - this.dull) * 0.62
    this.line[this.position] = input + this.dull * this.feedback
    this.position = this.position + 1 === this.line.length ? 0 : this.position + 1
    return output
  }
}

/** Spreads an echo in time without colouring it. */
class Diffuser {
  private readonly line: Float32Array
  private position = 0

  constructor(length: number) {
    this.line = new Float32Array(length)
  }

  next(input: number): number {
    const stored = this.line[this.position]!
    const output = stored - input * 0.5
    this.line[this.position] = input + stored * 0.5
    this.position = this.position + 1 === this.line.length ? 0 : this.position + 1
    return output
  }
}

const ECHO_FRAMES = [811, 863, 926, 984]
const DIFFUSER_FRAMES = [403, 163]

export class Room {
  private readonly wet: number
  private readonly sides: { echoes: Echo[]; diffusers: Diffuser[] }[]

  /** `size` from 0, a dry studio, to 1, a church. */
  constructor(size: number) {
    this.wet = size * 0.16
    // Both sides hear the same mono input. The 17 extra frames on the right keep the two tails
    // from being identical. Feedback runs from 0.74 to 0.94 for sizes 0 to 1, and must stay below
    // 1 for the tail to die away.
    this.sides = [0, 17].map((offset) => ({
      echoes: ECHO_FRAMES.map((frames) => new Echo(frames + offset, 0.74 + size * 0.2)),
      diffusers: DIFFUSER_FRAMES.map((frames) => new Diffuser(frames + offset)),
    }))
  }

  add(left: Float32Array, right: Float32Array): void {
    const [leftSide, rightSide] = this.sides as [(typeof this.sides)[0], (typeof this.sides)[0]]
    // Changes both channels in place, so the mono input is taken before either is written. `right`
    // must be at least as long as `left`.
    for (let frame = 0; frame < left.length; frame++) {
      const input = (left[frame]! + right[frame]!) * 0.5
      left[frame]! += this.echo(leftSide, input) * this.wet
      right[frame]! += this.echo(rightSide, input) * this.wet
    }
  }

  private echo({ echoes, diffusers }: (typeof this.sides)[0], input: number): number {
    let sum = 0
    // The echoes run side by side on the same input, while the diffusers run one after the other
    // on their sum.
    for (const echo of echoes) sum += echo.next(input)
    for (const diffuser of diffusers) sum = diffuser.next(sum)
    return sum
  }
}
