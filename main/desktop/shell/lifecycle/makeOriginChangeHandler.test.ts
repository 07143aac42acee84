/*
 * Records the steps after an origin change while the restart and the reload both reject.
 */
import { expect, it } from "vitest"
import { makeOriginChangeHandler } from "./makeOriginChangeHandler.ts"

it.each([
  { reloadPage: false, steps: ["cookies"] },
  {
    reloadPage: true,
    steps: [
      "cookies",
      "restart",
      "reload",
      "Code backend restart after an origin change failed",
      "Runtime origin reload failed"
    ]
  }
])("follows a new origin, whatever fails; reload: $reloadPage", async ({ reloadPage, steps }) => {
  const done: string[] = []
  const fail = (step: string) => async () => {
    done.push(step)
    throw new Error(step)
  }
  await makeOriginChangeHandler({
    setIdentityCookies: async () => void done.push("cookies"),
    restartCodeBackend: fail("restart"),
    reloadPage: fail("reload"),
    logError: (message) => void done.push(message)
  })({ reloadPage })
  // The reload starts without waiting for the restart, so both steps are recorded before either
  // rejection is logged. Without a reload, the cookies are the only step.
  expect(done).toEqual(steps)
})
