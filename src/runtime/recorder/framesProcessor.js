/** Runs on the audio thread: collects the microphone's samples in frames of one size. */
class FramesProcessor extends AudioWorkletProcessor {
  constructor({ processorOptions }) {
    super()
    this.frame = new Float32Array(processorOptions.samples)
    this.filled = 0
    this.port.addEventListener('message', () => {
      this.ended = true
      this.send('ended')
    })
    this.port.start()
  }

  send(message) {
    this.port.postMessage(message, [])
  }

  process([[channel = []]]) {
    for (let read = 0; !this.ended && read < channel.length;) {
      // Takes no more than the frame still lacks. With frames of 882 samples, 768 filled and a
      // block of 128, it takes 114, sends the frame, and puts the other 14 into the next one.
      const part = channel.subarray(read, read + this.frame.length - this.filled)
      this.frame.set(part, this.filled)
      this.filled += part.length
      read += part.length
      if (this.filled < this.frame.length) break
      // Posting copies the samples, so the same array can be refilled.
      this.send(this.frame)
      this.filled = 0
    }
    return !this.ended
  }
}

registerProcessor('frames', FramesProcessor)
