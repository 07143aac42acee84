/*
 * Mounts `useAnswerConnected` with three open connection asks and records what it answers. Just
 * the Gmail ask should be answered, and once, though the answer itself causes another render.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "../examples/ExampleCards.tsx"
import { aConnection } from "../examples/items.ts"
import { useAnswerConnected } from "./useAnswerConnected.ts"

it("answers once for each app that is connected, and for no other", async () => {
  const asks = ["gmail", "google_calendar", null].map((server) => ({
    key: String(server),
    item: aConnection(server)
  }))
  const answered: string[] = []
  function Inbox() {
    const [writes, setWrites] = useState<ReadonlyMap<string, unknown>>(new Map())
    // The copied array is new on each render, so a hook that compared arrays would fire again.
    useAnswerConnected([...asks], writes, ({ key }, { choice }) => {
      answered.push(`${key} ${choice}`)
      // Recording the write takes the ask out of the waiting ones.
      setWrites(new Map([[key, "sending"]]))
    })
    return <p>{writes.size}</p>
  }
  await mount(
    <ExamplePage>
      <Inbox />
    </ExamplePage>
  )
  await expect.poll(() => answered).toEqual(["gmail connected"])
  await expect.poll(() => document.querySelector("p")?.textContent).toBe("1")
  expect(answered).toHaveLength(1)
})
