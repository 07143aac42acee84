/*
 * Makes the one reader that the page shares, and imports the player's code only when a reading
 * starts.
 */
import { keepForAccount } from "../../../service/account-change/index.ts"
import { ReadAloud } from "./ReadAloud.ts"

/** Of this page: two answers at once could not be understood. */
export const pageReadAloud = new ReadAloud({
  // Wrapped, because the browser's fetch throws when it is called as a method of another object.
  fetch: (...request) => fetch(...request),
  async loadPlayer() {
    const [{ createStreamingAudioPlayer }, { openWorkletOutput }] = await Promise.all([
      import("./player/createStreamingAudioPlayer.ts"),
      import("./player/openWorkletOutput.ts")
    ])
    return (options) => createStreamingAudioPlayer({ ...options, openOutput: openWorkletOutput })
  }
})

keepForAccount({ reset: () => pageReadAloud.stop() })
