/*
 * Tests the agents page from the outside, by its buttons, its texts, the calls that reach the
 * service and the addresses it leads to. Where timing matters, onChange returns a promise that the
 * test settles itself, which holds the creation open for as long as needed.
 */
import { beforeEach, expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { anAgent } from "../examples/anAgent.ts"
import { answerAgents } from "../examples/answerAgents.ts"
import { ExampleAgents } from "../examples/ExampleAgents.tsx"
import { AgentsPage } from "./AgentsPage.tsx"

const templates = [{ id: "planner", name: "Planner", description: "Turns a wish into steps" }]

// The note of the untouched agent lives there. In an empty list the made agent is "new 0" with a
// fixed date each time, so a note from one test would fit the agent of the next.
beforeEach(() => localStorage.clear())

/** Opens the page. Gives where it leads. */
async function open(service: Parameters<typeof answerAgents>[0]) {
  const moves: string[] = []
  const asked = answerAgents(service)
  const leave = await mount(
    <ExampleAgents onMove={(href) => moves.push(href)}>
      <AgentsPage />
    </ExampleAgents>
  )
  return { moves, asked, leave }
}

const create = page.getByRole("button", { name: "New agent" })

it("makes one agent, however often it is asked meanwhile, and opens it", async () => {
  const answer = Promise.withResolvers<void>()
  const { moves, asked } = await open({ agents: [], templates, onChange: () => answer.promise })
  await expect.element(page.getByText("No agents yet")).toBeVisible()
  // The second click must be dropped even if the button is not yet drawn as disabled.
  await create.dblClick()
  await expect.element(page.getByRole("button", { name: /^Planner/ })).toBeDisabled()
  answer.resolve()
  // The id "new 0" with its space encoded.
  await expect.poll(() => moves).toEqual(["/chat-agents/new%200"])
  expect(asked.filter((call) => call.startsWith("agent.create"))).toHaveLength(1)
})

it("lists no agent that was left as it was made, and opens it again", async () => {
  const { moves, asked } = await open({ agents: [] })
  await create.click()
  await expect.poll(() => moves).toHaveLength(1)
  // Waits for the list to be asked for again after the creation. The second click finds the
  // untouched agent in that cached list, not in the answer to the creation.
  await expect.poll(() => asked.at(-1)).toMatch(/^agent\.list/)
  await expect.element(page.getByText("No agents yet")).toBeVisible()
  await create.click()
  await expect.poll(() => moves).toEqual(["/chat-agents/new%200", "/chat-agents/new%200"])
  expect(asked.filter((call) => call.startsWith("agent.create"))).toHaveLength(1)
})

it("leads nowhere when the answer comes after the user has left", async () => {
  const answer = Promise.withResolvers<void>()
  const { moves, asked, leave } = await open({ agents: [], onChange: () => answer.promise })
  await create.click()
  // Unmounts the page while the creation is still open. The callbacks given to mutate itself do
  // not run after that, so nothing is pushed.
  leave()
  answer.resolve()
  await expect.poll(() => asked.at(-1)).toMatch(/^agent\.create/)
  await answer.promise
  // One more frame gives a wrong move the time to show up before the check.
  await new Promise(requestAnimationFrame)
  expect(moves).toEqual([])
})

it("says when an agent could not be made, and lets it be tried again", async () => {
  await open({ agents: [anAgent()], onChange: () => Promise.reject(new Error("Refused")) })
  await create.click()
  await expect.element(page.getByText("The agent couldn’t be made. Try again.")).toBeVisible()
  await expect.element(create).toBeEnabled()
})

it("fits long names into a narrow window", async () => {
  await page.viewport(360, 640)
  const word = "Kühlraumüberwachungsbeauftragter".repeat(5)
  await open({ agents: [anAgent({ name: word, description: word, role: "viewer" })] })
  await expect.element(page.getByText("Shared with you")).toBeVisible()
  // Neither the page nor the card may scroll sideways, though the name is one unbroken word.
  expect(document.documentElement.scrollWidth).toBeLessThanOrEqual(360)
  const card = page.getByRole("list", { name: "Your agents" }).getByRole("listitem").element()
  expect(card.scrollWidth).toBeLessThanOrEqual(card.clientWidth)
})
