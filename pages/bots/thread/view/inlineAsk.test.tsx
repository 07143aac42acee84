/*
 * Checks in a browser that the button of a notice drawn by InlineAsk passes the document's path to
 * the host's onOpenDocument.
 */
import { expect, it, vi } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "../../asks/examples/ExampleCards.tsx"
import { aNotice } from "../../asks/examples/items.ts"
import { ThreadWriting } from "../composer/ThreadWriting.ts"
import { InlineAsk } from "./InlineAsk.tsx"
import { ThreadHostContext, type ThreadHost } from "./ThreadHost.ts"

it("opens the document that a notice tells of", async () => {
  const onOpenDocument = vi.fn<(path: string) => void>()
  // Only part of a host is given, and the cast below hides the gaps from the compiler. A field
  // that InlineAsk comes to need must be added here.
  const host: Partial<ThreadHost> = {
    botName: "Market watcher",
    computerCount: 1,
    writing: new ThreadWriting(),
    onOpenDocument
  }
  await mount(
    <ExamplePage>
      <ThreadHostContext value={host as ThreadHost}>
        <InlineAsk item={aNotice()} older={[]} />
      </ThreadHostContext>
    </ExamplePage>
  )
  await page.getByRole("button", { name: "Open prices.md" }).click()
  expect(onOpenDocument.mock.calls).toEqual([["prices.md"]])
})
