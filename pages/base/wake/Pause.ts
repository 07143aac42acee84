/** The wait before the next try. It ends early when the machine wakes, or somebody asks for it. */
export class Pause {
  #end: () => void = () => {}

  async wait(ms: number): Promise<void> {
    const { promise, resolve } = Promise.withResolvers<void>()
    const timer = setTimeout(resolve, ms)
    this.#end = resolve
    await promise
    clearTimeout(timer)
  }

  readonly end = (): void => this.#end()
}
