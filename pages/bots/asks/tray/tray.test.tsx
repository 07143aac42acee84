import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { ExamplePage } from "../examples/ExampleCards.tsx"
import { aQuestion } from "../examples/items.ts"
import { AskTray } from "./AskTray.tsx"
import { CompactTray } from "./CompactTray.tsx"
import { toTrayAsk } from "./trayAsks.ts"
import { TRAY_FOLDED, type TrayView } from "./TrayView.ts"

const now = Date.now()
const answered = { status: "answered", settledAt: now, answer: { choice: "No", text: null } }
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
  await header.click()
  // Up from the first row leads around to what was answered.
  await userEvent.keyboard("{ArrowUp}{Enter}")
  await expect.element(done).toHaveAttribute("aria-expanded", "true")
  await userEvent.keyboard("{Escape}")
  await expect.element(done).toHaveAttribute("aria-expanded", "false")
  await expect.element(header).toHaveAttribute("aria-expanded", "true")
  await userEvent.keyboard("{Escape}")
  await expect.element(header).toHaveAttribute("aria-expanded", "false")
})
