import { chmod, mkdtemp } from "node:fs/promises"

/** A folder for this run of the app and this user only, made when it is first needed. */
export class PrivateFolder {
  readonly #prefix: string
  #path: Promise<string> | null = null

  constructor(prefix: string) {
    this.#prefix = prefix
  }

  get = (): Promise<string> => {
    this.#path ??= makePrivateFolder(this.#prefix).catch((error: unknown) => {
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
}

export async function makePrivateFolder(prefix: string): Promise<string> {
  const path = await mkdtemp(prefix)
  await chmod(path, 0o700)
  return path
}
