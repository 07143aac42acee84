import { AsyncLocalStorage } from "node:async_hooks"

/** By whole path: what a command gets to read of a file in place of all of it. */
export type Excerpts = ReadonlyMap<string, Uint8Array>

const running = new AsyncLocalStorage<Excerpts>()

/** For a command whose answer is the same with the excerpts. */
export function withExcerpts<Value>(excerpts: Excerpts, run: () => Promise<Value>): Promise<Value> {
  return running.run(excerpts, run)
}

export function readExcerpt(path: string): Uint8Array | undefined {
  return running.getStore()?.get(path)
}
