/** Five minutes: with an encoder that is gone for longer, the rest is silence. */
const MAX_WAITING_FRAMES = 3000

interface Frame {
  readonly number: number
  readonly pcm: Uint8Array
}

/** Frames that don't stand in the file yet, in their order. */
export class WaitingFrames {
  #frames: Frame[] = []
  #sent = 0

  add(number: number, pcm: Uint8Array): void {
    this.#frames.push({ number, pcm })
    if (this.#frames.length > MAX_WAITING_FRAMES) this.#drop(this.#frames.length / 2)
  }

  /** In pieces without a gap. */
  takeUnsent(): readonly { readonly first: number; readonly pcm: Uint8Array }[] {
    const unsent = this.#frames.slice(this.#sent)
    this.#sent = this.#frames.length
    const pieces: Frame[][] = []
    for (const frame of unsent) {
      const piece = pieces.at(-1)
      if (piece?.at(-1)?.number === frame.number - 1) piece.push(frame)
      else pieces.push([frame])
    }
    return pieces.map((piece) => ({
      first: piece[0]!.number,
      pcm: Buffer.concat(piece.map(({ pcm }) => pcm))
    }))
  }

  /** For an encoder that knows only the file. */
  sendAgain(): void {
    this.#sent = 0
  }

  forgetBefore(number: number): void {
    const kept = this.#frames.findIndex((frame) => frame.number >= number)
    this.#drop(kept === -1 ? this.#frames.length : kept)
  }

  #drop(count: number): void {
    const dropped = Math.floor(count)
    this.#frames.splice(0, dropped)
    this.#sent = Math.max(0, this.#sent - dropped)
  }
}
