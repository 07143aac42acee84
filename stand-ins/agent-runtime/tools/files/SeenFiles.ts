import { ToolFailed } from "../Tool.ts"
import { readText } from "./readText.ts"

/** What the agent knows of files. It changes none that somebody else has changed since it looked. */
export class SeenFiles {
  readonly #texts = new Map<string, string>()

  /** The file as it is now, which counts as seen. */
  async read(path: string): Promise<string> {
    const text = await readText(path)
    this.#texts.set(path, text)
    return text
  }

  /** The file as it is now, if it still is as the agent has seen it. */
  async readAgain(path: string): Promise<string> {
    const seen = this.#texts.get(path)
    if (seen === undefined) throw new ToolFailed(`Read ${path} before you change it.`)
    const text = await readText(path)
    if (text !== seen) {
      throw new ToolFailed(`${path} has changed since it was read. Read it again.`)
    }
    return text
  }

  /** What the agent has written itself it knows. */
  remember(path: string, text: string): void {
    this.#texts.set(path, text)
  }
}
