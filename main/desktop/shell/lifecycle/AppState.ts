/** What every question before a quit or a closing window has to know. */
export class AppState {
  #isQuitting = false
  #isSessionEnding = false
  #hasLock = false
  #isRecording = false

  isQuitting(): boolean {
    return this.#isQuitting
  }
  setQuitting(): void {
    this.#isQuitting = true
  }
  /** For a quit that was announced and then called off without an event. */
  clearQuitting(): void {
    this.#isQuitting = false
  }
  isSessionEnding(): boolean {
    return this.#isSessionEnding
  }
  /** For good: the system ends the process soon, and nobody is there to answer a question. */
  markSessionEnding(): void {
    this.#isSessionEnding = true
    this.#isQuitting = true
  }
  gotTheLock(): boolean {
    return this.#hasLock
  }
  setGotTheLock(hasLock: boolean): void {
    this.#hasLock = hasLock
  }
  isRecording(): boolean {
    return this.#isRecording
  }
  setRecording(isRecording: boolean): void {
    this.#isRecording = isRecording
  }
}

export const appState = new AppState()
