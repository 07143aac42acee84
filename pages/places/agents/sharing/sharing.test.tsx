/*
 * Mounts the sharing card in a real browser page against an answered service, and works it as a
 * user would. `open` prepares telemetry, answers and the page, and returns the array that later
 * events are pushed into. The first test checks what is sent and tracked; the second holds the
 * answers back to see what the card shows in between.
 */
import { useQuery } from "@tanstack/react-query"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { AgentUpdate } from "#shared/service/agent.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { installTelemetrySink } from "../../../base/telemetry/index.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { procedureUtils, queryClient } from "../../../service/query/index.ts"
import { anAgent } from "../examples/anAgent.ts"
import { answerAgents } from "../examples/answerAgents.ts"
import { ExampleAgents } from "../examples/ExampleAgents.tsx"
import { agentRead } from "../reads.ts"
import { AgentSharingCard } from "./AgentSharingCard.tsx"

/**
 * The session's user has to be the owner here, so that idris is the one other person the card
 * counts.
 */
const members = {
  collaborators: { owner: [{ id: aSession().user.id }], editor: [], viewer: [{ id: "idris" }] },
  groupCollaborators: { owner: [], editor: [], viewer: [] }
}
const agent = anAgent({ memberAccess: members })

function Card() {
  // Reads through the same query as the app, so a change made to the cached agent reaches the
  // card.
  const { data } = useQuery(agentRead(procedureUtils, agent.id), queryClient)
  return data && <AgentSharingCard agent={data} />
}

/** Shows the card of an agent that one other person may use. */
async function open(onChange?: (change: AgentUpdate | "create") => Promise<void> | void) {
  // Filled while the test runs, which is why the tests poll it instead of reading it once.
  const events: unknown[] = []
  installTelemetrySink({ report() {}, track: (_name, fields) => events.push(fields) })
  // `onChange` is passed on only if given. A promise it returns lets a test decide when the
  // service answers.
  answerAgents({ agents: [agent], ...(onChange && { onChange }) })
  await mount(
    <ExampleAgents>
      <Card />
    </ExampleAgents>
  )
  return events
}

const choose = async (control: string, choice: string) => {
  await page.getByRole("combobox", { name: control, exact: true }).click()
  await page.getByRole("option", { name: choice }).click()
}
/**
 * The start is anchored, so a count of 2 doesn't match a button that says "12 other".
 */
const access = (count: number) => page.getByRole("button", { name: new RegExp(`^${count} other`) })

it("shares an agent with a group that was found, and with everybody", async () => {
  const sent: unknown[] = []
  const events = await open((change) => void sent.push(change))
  // The role is chosen before the search, because the group is added with the role set at that
  // moment.
  await choose("What they may do", "Can edit")
  await page.getByRole("button", { name: "Add people and groups" }).click()
  await userEvent.fill(page.getByPlaceholder("Search by name"), "crew")
  // Waiting for a single option makes sure that Enter picks the group and not a row from a wider
  // list.
  await expect.element(page.getByRole("option")).toHaveLength(1)
  await expect.element(page.getByRole("option").getByText("Add")).toBeVisible()
  await userEvent.keyboard("{Enter}")
  await expect.element(access(2)).toBeVisible()
  await choose("What everyone may do", "Can use")
  await expect.element(page.getByRole("button", { name: "Everyone has access" })).toBeVisible()
  await choose("What everyone may do", "No access")
  const { id } = agent
  await expect
    .poll(() => sent)
    .toEqual([
      { id, sharingUpdates: [{ principalType: "group", principalId: "crew", role: "editor" }] },
      { id, orgSharing: "viewer" },
      { id, orgSharing: null }
    ])
  // Three changes give two events: taking the access away isn't tracked, and a group counts under
  // the scope "user".
  await expect
    .poll(() => events)
    .toEqual([
      { sharing_scope: "user", agent_id: id },
      { sharing_scope: "organization", agent_id: id }
    ])
})

it("shows a change at once, and takes back what the service refuses", async () => {
  // One entry for each request that has reached the service, so its length tells how many were
  // sent.
  const answers: PromiseWithResolvers<void>[] = []
  await open(() => {
    const answer = Promise.withResolvers<void>()
    answers.push(answer)
    return answer.promise
  })
  await access(1).click()
  const role = page.getByRole("combobox", { name: "What Idris Okafor may do" })
  await choose("What Idris Okafor may do", "Can edit")
  await expect.element(role).toHaveTextContent("Can edit")
  await choose("Access of the organization", "Has access")
  // The second waits for the first.
  await expect.poll(() => answers.length).toBe(1)
  // Refusing the first request lets the second one go out.
  answers[0]!.reject(new Error("Refused"))
  await expect.element(page.getByText("That couldn’t be shared. Try again.")).toBeVisible()
  await expect.poll(() => answers.length).toBe(2)
  answers[1]!.resolve()
  // Only the refused change is undone: the role is back at its old value while the organization
  // keeps its access.
  await expect.element(role).toHaveTextContent("Can use")
  await expect
    .element(page.getByRole("combobox", { name: "Access of the organization" }))
    .toHaveTextContent("Has access")
})
