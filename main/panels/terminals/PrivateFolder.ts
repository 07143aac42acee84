import { rm } from "node:fs/promises"

/** A folder that is made when it is first needed. */
export class PrivateFolder {
  readonly #make: () => Promise<string>
  #path: Promise<string> | null = null

  constructor(make: () => Promise<string>) {
    this.#make = make
  }

  get = (): Promise<string> => {
    this.#path ??= this.#make().catch((error: unknown) => {
      // The next one tries again.
      this.#path = null
      throw error
    })
    return this.#path
  }

  /** Once more in a new one: systems clear their temporary folders while the app runs. */
  async use<Result>(work: (path: string) => Promise<Result>): Promise<Result> {
    const known = this.#path
    try {
      return await work(await this.get())
    } catch (error) {
      if (!known || (error as NodeJS.ErrnoException).code !== "ENOENT") throw error
      if (this.#path === known) this.#path = null
      return work(await this.get())
    }
  }

  async remove(): Promise<void> {
    const made = this.#path
    this.#path = null
    if (made) await rm(await made, { force: true, recursive: true })
  }
}
