/*
 * Drives the profile in a browser against example answers: a rename that is refused, a new name
 * and look saved together, a refused level, and the title of a source without a connector name.
 * The profile tests start with openProfile, which supplies answers for the lists they don't care
 * about. What happens on a save is steered through the answer functions, which throw, collect the
 * change or wait.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { ExamplePage } from "../../../bots/asks/examples/ExampleCards.tsx"
import { aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import type { BotAnswers } from "../../../bots/procedures/examples/ExampleBots.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { queryClient } from "../../../service/query/index.ts"
import { exampleBotId, ExampleBotPage } from "../examples/ExampleBotPage.tsx"
import { AgentProfile } from "./AgentProfile.tsx"
import { SourceItem } from "./SourceItem.tsx"

async function openProfile(answers: BotAnswers): Promise<void> {
  // The client is shared by the whole module, so a list cached by one test would otherwise show in
  // the next.
  queryClient.clear()
  // The promise for documents.list never settles, so that list stays on its way. A test's own
  // answers are spread later and win over these.
  const others: BotAnswers = {
    "kivets.list": () => aKivetList(),
    "documents.list": () => new Promise(() => {}),
    "plugins.catalogue": () => ({ plugins: [] })
  }
  await mount(
    <ExampleBotPage
      answers={{ ...others, ...answers }}
      state={{
        apps: [
          { server: "gmail", name: "Gmail", level: "own", onItsOwn: [], asksFirst: [], byMode: [] }
        ]
      }}
    >
      <AgentProfile />
      <SivoInternalToaster />
    </ExampleBotPage>
  )
  await page.getByRole("button", { name: "Market watcher" }).click()
}

/**
 * A locator looks its element up at each use, so it can be made before anything is mounted.
 */
const name = page.getByRole("textbox", { name: "Name" })

it("says why a name can't be had, and keeps it in its field", async () => {
  await openProfile({
    "kivets.update": () => {
      // Refuses whatever name gets this far, with the reason that saveFailureOf reads as a taken
      // name.
      throw refusal({ reason: "name_taken" })
    }
  })
  await page.getByRole("button", { name: "Rename" }).click()
  await name.fill(" posty ")
  // Typing alone must not bring up the problem; it shows after Enter, in the other bot's spelling
  // and not as " posty ".
  await expect.element(page.getByText("Another bot is called Posty.")).not.toBeInTheDocument()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText("Another bot is called Posty.")).toBeVisible()
  // Somebody has just taken this one.
  await name.fill("Fishmonger")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText("Another bot is called Fishmonger.")).toBeVisible()
  await expect.element(name).toHaveValue("Fishmonger")
  await expect.element(name).toHaveFocus()
  // Only the field closes, and the profile goes on where it was opened.
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("button", { name: "Rename" })).toHaveFocus()
})

it("saves a new name and look together, and neither before", async () => {
  const saved: unknown[] = []
  await openProfile({ "kivets.update": (change) => void saved.push(change) })
  await page.getByRole("button", { name: "Change its look" }).click()
  await name.fill("Fishmonger")
  await page.getByTitle("Teal").click()
  // Both edits are made by now, but nothing may have been sent before Save.
  expect(saved).toEqual([])
  await page.getByRole("button", { name: "Save" }).click()
  await expect.element(name).not.toBeInTheDocument()
  // Two calls with one change each would fail here: a single call has to carry both.
  expect(saved).toEqual([
    { botId: exampleBotId, name: "Fishmonger", look: expect.objectContaining({ way: "teal" }) }
  ])
})

it.each([true, false])(
  "says that a level was refused, the profile being open: %s",
  async (isStillOpen) => {
    // Held open so that the test decides when the refusal comes, before or after the profile is
    // closed.
    const answer = Promise.withResolvers<void>()
    await openProfile({ "kivets.setLevel": () => answer.promise })
    await page.getByRole("button", { name: "Advanced settings" }).click()
    const level = page.getByRole("combobox", { name: "What it may do with Gmail" })
    await level.click()
    await page.getByRole("option", { name: "Reads" }).click()
    await expect.element(level).toHaveTextContent("Reads")
    if (!isStillOpen) await userEvent.keyboard("{Escape}")
    answer.reject(refusal({ code: "SERVICE_UNAVAILABLE" }))
    await expect.element(page.getByText("That wasn’t saved. Try it again.")).toBeVisible()
    // The chosen level showed before the answer came, and has to go once it is refused.
    if (isStillOpen) await expect.element(level).not.toHaveTextContent("Reads")
  }
)

it("calls a connector that has no name of its own as its user's connectors do", async () => {
  const source = {
    key: "tides",
    kind: "record",
    title: "Tides of June",
    domain: null,
    connector: "google_calendar",
    connectorName: null,
    connectorIconUrl: null,
    threadName: null,
    age: "3 h",
    seen: "3 h",
    backlink: null,
    open: { kind: "none" }
  } as const
  await mount(
    <ExamplePage>
      <SourceItem source={source} onOpenThread={() => {}} />
    </ExamplePage>
  )
  // The pattern allows for a line break after the title, as sourceHoverTitle puts one between its
  // lines.
  await expect.element(page.getByTitle(/June\s+Calendar · 3 h/)).toBeVisible()
})
