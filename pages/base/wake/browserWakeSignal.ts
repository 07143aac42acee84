import { watchForWake } from "./watchForWake.ts"

/** Calls back when the network may be there again. Gives the function that ends it. */
export function browserWakeSignal(onWake: () => void): () => void {
  addEventListener("online", onWake)
  const stop = watchForWake(onWake)
  return () => {
    removeEventListener("online", onWake)
    stop()
  }
}
