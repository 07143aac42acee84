import { afterEach, expect, it, vi } from "vitest"
import type { ModulePanelTab } from "../../dock/index.ts"
import { attachmentContentOf } from "./attachmentContentOf.ts"
import { attachmentSource, readAttachment } from "./attachmentSource.ts"
import { openAttachmentPanel } from "./openAttachmentPanel.ts"

afterEach(() => vi.unstubAllGlobals())

const { signal } = new AbortController()

// The limit is 4 bytes throughout. An announced 5 ends the read after the HEAD request; an
// announced 1 passes that check, and the 5 bytes that arrive are stopped by the running count. A
// missing header reads as 0 and passes too.
it.each([
  { when: "is as large as allowed", announced: 4, sent: 4, tag: "Bytes" },
  { when: "announces too much", announced: 5, sent: 0, tag: "TooLarge" },
  { when: "announces less than it sends", announced: 1, sent: 5, tag: "TooLarge" },
  { when: "announces nothing", announced: null, sent: 4, tag: "Bytes" }
])("reads an attachment that $when: $tag", async ({ announced, sent, tag }) => {
  vi.stubGlobal("fetch", async (_href: string, { method }: RequestInit) =>
    method === "HEAD"
      ? new Response(null, {
          headers: announced === null ? {} : { "content-length": `${announced}` }
        })
      : new Response(new Uint8Array(sent))
  )
  expect(await readAttachment("https://files.test/a", 4, signal)).toMatchObject({ _tag: tag })
})

it.each([
  ["https://app.test/api/file/1/plan.png", "This app reads no remote chat attachments"],
  ["http://app.test/api/file/1/plan.png", "Not a chat attachment URL"]
])("cannot read %s without the service", async (url, message) => {
  await expect(attachmentSource(new URL(url), null).read(1, signal)).rejects.toThrow(message)
})

it.each([
  ["plan.png", [65], "Bytes"],
  ["plan.txt", [0xef, 0xbb, 0xbf, 65], "Text"],
  ["plan.txt", [65, 0, 66], "Unsupported"],
  ["plan.txt", [0x5a, 0x6f, 0xeb], "Text"]
])("shows %s with the bytes %j as %s", (name, bytes, tag) => {
  expect(attachmentContentOf(name, new Uint8Array(bytes))).toMatchObject({ _tag: tag })
})

it("opens one tab for each attachment, and uses the one that was only looked at again", () => {
  const tabs: ModulePanelTab[] = []
  const panels = {
    getTabs: () => tabs,
    getFocusedTab: () => null,
    focus: () => true,
    // `push` gives the new length, so this is true as the real action would be on success.
    open: (tab: Omit<ModulePanelTab, "tabId">) => tabs.push({ ...tab, tabId: tab.instanceId }) > 0,
    update({ tabId }: { tabId: string }, update: Partial<ModulePanelTab>) {
      const index = tabs.findIndex((tab) => tab.tabId === tabId)
      tabs[index] = { ...tabs[index]!, ...update }
      return true
    }
  }
  const open = (name: string) =>
    openAttachmentPanel(panels as never, { url: new URL(`https://app.test/${name}`), name })
  // Takes the word before the closing `"}}` of the encoded input. Name and URL end in the same
  // word, so their order does not matter.
  const shown = () => tabs.map(({ input }) => JSON.stringify(input).match(/\w+(?="}})/)?.[0])
  open("one")
  open("two")
  open("two")
  expect(shown()).toEqual(["two"])
  // Without the preview mark the tab may no longer be reused, so "three" must get its own.
  tabs[0] = { ...tabs[0]!, preview: false }
  open("three")
  expect(shown()).toEqual(["two", "three"])
})
