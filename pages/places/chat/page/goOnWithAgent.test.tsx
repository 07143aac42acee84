/*
 * Mounts a composer inside a chat of invented assistant messages and checks which agent, if any,
 * it ends up with. The service answers with a list of one agent, so any id but "cheese" belongs to
 * an agent that can't be found. The button with the agent's name tells that it is chosen.
 */
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { ExampleAccount } from "../../../service/account/examples/ExampleAccount.tsx"
import { ChatInput } from "../../../talk/composer/index.ts"
import { ChatProvider, type ChatContextValue } from "../../../talk/conversation/index.ts"
import { GoOnWithAgent } from "./GoOnWithAgent.tsx"

/** Opens a chat whose answers came from these agents. */
async function open(...agentIds: readonly (string | null)[]) {
  const asked = answerService({
    "user.session": () => aSession(),
    "agent.list": () => [{ id: "cheese", name: "Cheese letters", description: null }]
  })
  // Role and agent id are all that GoOnWithAgent reads of a message; a null id is an answer
  // without an agent.
  const messages = agentIds.map((agentId) => ({ role: "assistant", agentId }))
  await mount(
    <ExampleAccount>
      <ChatProvider value={{ messages } as unknown as ChatContextValue}>
        <ChatInput onSubmit={() => true}>
          <GoOnWithAgent />
        </ChatInput>
      </ChatProvider>
    </ExampleAccount>
  )
  return asked
}

const chosen = page.getByRole("button", { name: "Cheese letters" })

it("goes on with the agent that has answered last", async () => {
  await open(null, "cheese")
  await expect.element(chosen).toBeVisible()
  // A press takes the agent out again, and it must not come back by itself.
  await chosen.click()
  await expect.element(chosen).not.toBeInTheDocument()
})

it.each([
  { when: "the assistant itself has answered since", agentIds: ["cheese", null] },
  { when: "the agent is gone", agentIds: ["gone"] }
])("chooses nobody when $when", async ({ agentIds }) => {
  const asked = await open(...agentIds)
  // With null as the last id no agent is looked up, so waiting for that call would time out.
  if (agentIds.at(-1))
    await expect.poll(() => asked).toContainEqual(expect.stringMatching(/^agent\.list/))
  // The call is recorded before its answer is drawn. Without this frame, the check for absence
  // could pass too early.
  await new Promise(requestAnimationFrame)
  await expect.element(chosen).not.toBeInTheDocument()
})
