/*
 * Runs the agent form in a real browser page against a service made of plain functions, and checks
 * both what the user sees and what the service receives. `open` prepares the answers, fills the
 * cached list of agents, mounts the form and returns a record that goes on growing while the test
 * acts. A test can also set `refusal` on that record to make later updates fail.
 */
import { useQuery } from "@tanstack/react-query"
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { AgentUpdate, AgentWithMembers } from "#shared/service/agent.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { anAgent } from "../examples/anAgent.ts"
import { ExampleAgents } from "../examples/ExampleAgents.tsx"
import { agentRead, agentsRead } from "../reads.ts"
import { AgentBuilderConfigurator } from "./AgentBuilderConfigurator.tsx"
import { useAgentDraft } from "./draft/useAgentDraft.ts"

beforeEach(() => page.viewport(1100, 900))

interface Opened {
  /** What the service says to updates, if it takes none. */
  refusal: Error | null
  /**
   * Holds refused updates as well, since each one is recorded before the refusal is thrown.
   */
  readonly updates: AgentUpdate[]
  readonly moves: string[]
  readonly knowledgeChanges: unknown[]
}

/** Opens the form of an agent that the page also has in a list. */
async function open(first: AgentWithMembers): Promise<Opened> {
  const opened: Opened = { refusal: null, updates: [], moves: [], knowledgeChanges: [] }
  // Plays the stored agent: updates replace it, and later reads answer with the replacement.
  let agent = first
  answerService({
    "user.session": () => aSession(),
    "settings.get": () => ({ documentLibraryEnabled: { value: true } }),
    "chat.enabledFeatures": () => ["websearch", "imagegen"],
    "integrations.connectorIntegrations": () => [],
    "library.all": () => ({ data: [] }),
    "agent.get": () => agent,
    "agent.list": () => [agent],
    "agent.delete": () => {},
    "agent.update": ({ id, ...change }: AgentUpdate) => {
      opened.updates.push({ id, ...change })
      if (opened.refusal) throw opened.refusal
      // The new `updatedAt` marks the answer as later than what the form had, as a real save
      // would.
      agent = { ...agent, ...(change as Partial<AgentWithMembers>), updatedAt: new Date() }
      return agent
    }
  })
  // The list has to be in the cache before the form saves or deletes, because `listed` only looks
  // there and never fetches.
  await queryClient.fetchQuery(agentsRead(procedureUtils))
  function Form({ agent }: { readonly agent: AgentWithMembers }) {
    const { draft, state } = useAgentDraft(agent)
    return (
      <AgentBuilderConfigurator
        agent={agent}
        draft={draft}
        state={state}
        onKnowledgeChange={() => opened.knowledgeChanges.push(state.values.features)}
        onTry={() => {}}
      />
    )
  }
  // Renders the form only once the agent has been read, so the draft starts from a real agent.
  function Route() {
    const { data } = useQuery(agentRead(procedureUtils, agent.id), queryClient)
    return data && <Form agent={data} />
  }
  await mount(
    <ExampleAgents onMove={(href) => opened.moves.push(href)}>
      <Route />
    </ExampleAgents>
  )
  return opened
}

const instructions = () => page.getByRole("textbox", { name: "Instructions" })
/**
 * Undefined both when there is no cached list and when the list is empty.
 */
const listed = () => queryClient.getQueryData(agentsRead(procedureUtils).queryKey)?.[0]

it("saves what is typed, in the list too, and tools at once", async () => {
  const { updates, knowledgeChanges } = await open(anAgent({ id: "typed" }))
  // The editor loads late and then takes the focus at the end of its text. Keys pressed before
  // that would go elsewhere.
  await expect.element(instructions()).toHaveFocus()
  await userEvent.keyboard("{Enter}Name a cheese.")
  await expect.element(page.getByText("Saved", { exact: true })).toBeVisible()
  const text = "Answer as the dairy does.\nName a cheese."
  // Between slow keys, it saves more than once.
  await expect
    .poll(() => updates.at(-1))
    .toEqual({ id: "typed", richSystemPrompt: [{ type: "text", text }] })
  await expect.poll(() => listed()?.richSystemPrompt).toEqual([{ type: "text", text }])

  await page.getByRole("combobox", { name: "Tools" }).click()
  await page.getByRole("option", { name: "Make pictures" }).click()
  // Only the changed field is sent, not the instructions that were saved before.
  await expect.poll(() => updates.at(-1)).toEqual({ id: "typed", features: ["imagegen"] })
  // One call for the tool, and none for all the typing before it.
  expect(knowledgeChanges).toHaveLength(1)
})

it("says what was refused, until it is saved", async () => {
  const opened = await open(anAgent({ id: "refused" }))
  const data = { code: "FORBIDDEN", httpStatus: 403 }
  // A refusal in the form in which the client reports one, with the code and status that tell it
  // from a lost connection.
  opened.refusal = TRPCClientError.from({ error: { message: "No", code: -32_003, data } })
  const name = page.getByRole("textbox", { name: "Name", exact: true })
  await name.fill("Market letters")
  const notice = page.getByText("The last changes weren’t saved")
  await expect.element(notice).toBeVisible()
  await expect.element(page.getByText("Not saved", { exact: true })).toBeVisible()
  // Lifting the refusal alone isn't what the test relies on: it presses the button to save again.
  opened.refusal = null
  await page.getByRole("button", { name: "Try again" }).click()
  // Without `exact`, the text would also match "Not saved", as the search otherwise looks for
  // parts and ignores case.
  await expect.element(page.getByText("Saved", { exact: true })).toBeVisible()
  await expect.element(notice).not.toBeInTheDocument()
  await expect.element(name).toHaveValue("Market letters")
  expect(listed()?.name).toBe("Market letters")
})

it("lets those who may only talk to an agent read it", async () => {
  const { updates } = await open(anAgent({ id: "read", role: "viewer" }))
  await expect.element(instructions()).toHaveAttribute("contenteditable", "false")
  await expect.element(page.getByRole("heading", { name: "Cheese letters" })).toBeVisible()
  await expect.element(page.getByRole("combobox", { name: "Tools" })).toBeDisabled()
  // `elements()` looks once and doesn't wait, so it comes after the checks that have waited for
  // the form.
  expect(page.getByRole("button", { name: "Delete" }).elements()).toEqual([])
  expect(updates).toEqual([])
})

it("asks before it deletes an agent, whatever it is called, and leads to the others", async () => {
  // The empty name makes sure that the question still reads well when there is nothing to call the
  // agent.
  const { moves } = await open(anAgent({ id: "gone", name: "" }))
  await page.getByRole("button", { name: "Delete" }).click()
  const question = page.getByRole("alertdialog")
  await expect.element(question.getByText("Delete this agent?")).toBeVisible()
  await question.getByRole("button", { name: "Delete" }).click()
  await expect.poll(() => moves).toEqual(["/chat-agents"])
  // The deleted agent was the only one in the list, so the first entry is gone with it.
  expect(listed()).toBeUndefined()
})
