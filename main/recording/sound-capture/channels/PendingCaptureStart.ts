const RECORDING_FLOW = {
  RECORDER_PAGE_LOAD_TIMEOUT_MS: 10_000,
  CAPTURE_STARTUP_TIMEOUT_MS: 15_000
} as const

/** The wait for the recorder window to say whether it hears the speakers. */
export class PendingCaptureStart {
  readonly #result = Promise.withResolvers<boolean>()
  #timer: NodeJS.Timeout

  constructor() {
    this.#timer = this.#startTimer(
      RECORDING_FLOW.RECORDER_PAGE_LOAD_TIMEOUT_MS,
      "Timed out waiting for the recorder window"
    )
  }

  get result(): Promise<boolean> {
    return this.#result.promise
  }

  /** The page is there, and has been asked. */
  startCaptureStartupTimeout(): void {
    clearTimeout(this.#timer)
    this.#timer = this.#startTimer(
      RECORDING_FLOW.CAPTURE_STARTUP_TIMEOUT_MS,
      "Timed out waiting for recorder capture"
    )
  }

  /** Changes nothing where it is decided. */
  resolve(isAvailable: boolean): void {
    clearTimeout(this.#timer)
    this.#result.resolve(isAvailable)
  }

  reject(reason: string): void {
    clearTimeout(this.#timer)
    this.#result.reject(new Error(reason))
  }

  #startTimer(ms: number, reason: string): NodeJS.Timeout {
    return setTimeout(() => this.#result.reject(new Error(reason)), ms)
  }
}
