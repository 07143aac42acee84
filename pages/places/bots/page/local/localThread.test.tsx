/*
 * Checks in a real browser when LocalThread draws a session and when it falls back to the summary.
 * Each case mounts one thread in a host made by hand, whose renderer writes "Session" and the id,
 * so that the text tells which way was taken.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { BotThread } from "#shared/records/bots/BotThread.ts"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { aBotState, aThread } from "../../../../bots/faces/examples/botState.ts"
import {
  createAppCallResults,
  createOpenApps,
  ThreadWriting
} from "../../../../bots/thread/index.ts"
import { queryClient } from "../../../../service/query/index.ts"
import { BotPageHostContext } from "../BotPageHost.ts"
import { LocalThread } from "./LocalThread.tsx"

/**
 * The first of them is also this installation, and the machine names are what the summary shows.
 */
const clients = [
  { clientId: "here", machine: "Laptop" },
  { clientId: "there", machine: "Desk" }
]

/**
 * The same thread goes into the state and to LocalThread, since the summary looks up its row by
 * id. With `canDraw` false the host has no renderer, as on a page that can't show sessions.
 */
const show = (change: Partial<BotThread>, canDraw = true) => {
  const thread = aThread({ placement: "local", kind: "code_local", folder: "~/shop", ...change })
  return mount(
    <BotPageHostContext
      value={{
        botId: "keeper",
        bot: {
          kind: "ready",
          state: aBotState({ threads: [thread], clients }),
          connection: { kind: "live" }
        },
        apps: createOpenApps(),
        results: createAppCallResults(),
        shownThreadId: null,
        openThread: () => {},
        openApp: () => {},
        openPanel: () => false,
        renderLocalSession: canDraw ? (id) => <p>Session {id}</p> : null,
        ownWriting: new ThreadWriting()
      }}
    >
      <LocalThread thread={thread} />
    </BotPageHostContext>
  )
}

it.each([
  { when: "here", thread: { localSessionId: "1", clientId: "here" }, shows: "Session 1" },
  { when: "nobody knows where", thread: { localSessionId: "1" }, shows: "Session 1" },
  {
    when: "on another computer",
    thread: { localSessionId: "1", clientId: "there" },
    shows: "This works on Desk."
  },
  { when: "yet to begin", thread: { clientId: "here" }, shows: "This works on Laptop." },
  {
    when: "not to be drawn",
    thread: { localSessionId: "1", clientId: "here" },
    canDraw: false,
    shows: "This works on Laptop."
  }
])("draws the session of a thread only where it is: $when", async ({ thread, canDraw, shows }) => {
  // Must be there before the mount: the session of a thread with client "here" is drawn only if
  // the installation has that id too.
  queryClient.setQueryData(["bots", "installation"], clients[0])
  await show(thread, canDraw)
  await expect.element(page.getByText(shows)).toBeVisible()
})
