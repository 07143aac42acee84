/*
 * Presses a link in a bot's text and checks which address the app's navigation is given.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../../base/design-system/gallery/mount.tsx"
import { ExampleNavigation } from "../../../../service/navigation/examples/ExampleNavigation.tsx"
import { ThreadHostContext, type ThreadHost } from "../ThreadHost.ts"
import { BotText } from "./BotText.tsx"

// An ask leads to the inbox with the bot and the ask in its query, and where the address names no
// bot, oska is put in. A link without an ask keeps its address.
it.each([
  { href: "/bots/scout?ask=7", leadsTo: "/code/inbox?bot=scout&ask=7" },
  { href: "/bots?ask=7", leadsTo: "/code/inbox?bot=oska&ask=7" },
  { href: "/bots/scout", leadsTo: "/bots/scout" }
])("leads from $href to $leadsTo", async ({ href, leadsTo }) => {
  const moves: string[] = []
  const host: Partial<ThreadHost> = { workers: null, onOpenDocument: null }
  await mount(
    <ExampleNavigation onMove={(to) => moves.push(to)}>
      <ThreadHostContext value={host as ThreadHost}>
        <BotText text={`See [this](${href}).`} />
      </ThreadHostContext>
    </ExampleNavigation>
  )
  await page.getByRole("link", { name: "this" }).click()
  expect(moves).toEqual([leadsTo])
})
