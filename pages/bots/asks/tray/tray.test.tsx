/*
 * Mounts the trays in a real page and checks two things: how clicks and keys move through the
 * tray, and which asks useTrayAsks collects for a bot. Page keeps the view in state as a tray's
 * owner would, so each onView leads to a new render. Waiting prints the kinds of the collected
 * asks as text, which the last test reads.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { OSKA_BOT_ID } from "#shared/records/bots/botIds.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "../examples/ExampleCards.tsx"
import { aHire, aQuestion } from "../examples/items.ts"
import { AskTray } from "./AskTray.tsx"
import { CompactTray } from "./CompactTray.tsx"
import { toTrayAsk } from "./trayAsks.ts"
import { TRAY_FOLDED, type TrayView } from "./TrayView.ts"
import { useTrayAsks } from "./useTrayAsks.ts"

const now = Date.now()
const answered = { status: "answered", settledAt: now, answer: { choice: "No", text: null } }
/**
 * Two open questions and one answered just now give the counts in the two button names below.
 */
const asks = [aQuestion(), aQuestion(), aQuestion(answered as object)].map((item) =>
  toTrayAsk("watcher", "Market watcher", item)
)

function Page({ Tray }: { readonly Tray: typeof AskTray }) {
  const [view, setView] = useState<TrayView>(TRAY_FOLDED)
  return (
    <Tray
      asks={asks}
      view={view}
      onView={setView}
      now={now}
      computerCount={1}
      claims={null}
      onLeave={() => {}}
    />
  )
}

const header = page.getByRole("button", { name: "2 wait for you" })
const done = page.getByRole("button", { name: "1 answered" })

it.each([
  { where: "on the page", Tray: AskTray },
  { where: "over the page", Tray: CompactTray }
])("folds one thing at a time $where", async ({ Tray }) => {
  await mount(
    <ExamplePage bots={{ "kivets.list": () => ({ kivets: [] }) }}>
      <Page Tray={Tray} />
    </ExamplePage>
  )
  // With two asks waiting this opens the list and focuses its first row, where the arrow key
  // starts.
  await header.click()
  // Up from the first row leads around to what was answered.
  await userEvent.keyboard("{ArrowUp}{Enter}")
  await expect.element(done).toHaveAttribute("aria-expanded", "true")
  // The first Escape folds only the answered part and the list stays open; the second folds the
  // tray.
  await userEvent.keyboard("{Escape}")
  await expect.element(done).toHaveAttribute("aria-expanded", "false")
  await expect.element(header).toHaveAttribute("aria-expanded", "true")
  await userEvent.keyboard("{Escape}")
  await expect.element(header).toHaveAttribute("aria-expanded", "false")
})

/**
 * One array for all renders, since useTrayAsks memoizes on inbox and would rebuild its asks for a
 * new one.
 */
const nothing: readonly never[] = []

function Waiting({ threadId }: { readonly threadId: string | null }) {
  // The bot's own inbox is empty, so a kind that shows up came from "inbox.all".
  const own = { botId: OSKA_BOT_ID, botName: "Oska", inbox: nothing, now }
  const titles = useTrayAsks({ ...own, threadId }).map(({ item }) => item.kind)
  return <li>{`${threadId ?? "own thread"}: ${titles.join()}`}</li>
}

it("has the chief speak for a bot that is set up in its own thread alone", async () => {
  const chonks = [
    { botId: OSKA_BOT_ID, name: "Oska" },
    { botId: "post", name: "Post office" }
  ]
  const bots = {
    "inbox.all": () => ({ items: [{ botId: "post", item: aHire() }], chonks }),
    "kivets.list": () => ({ kivets: [] })
  }
  await mount(
    <ExamplePage bots={bots}>
      <Waiting threadId={null} />
      <Waiting threadId="worker" />
    </ExamplePage>
  )
  await expect.element(page.getByText("own thread: hire")).toBeVisible()
  // A loose match would also accept "worker: hire", which is what must not appear.
  await expect.element(page.getByText("worker:", { exact: true })).toBeVisible()
})
