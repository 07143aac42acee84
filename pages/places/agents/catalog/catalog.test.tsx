/*
 * Runs the catalogue route in a real browser against answered service calls. One helper sets the
 * access switches, mounts the page and collects each address it leads to. The tests then check
 * order, choice, keyboard focus and the refusal of access.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleAgents } from "../examples/ExampleAgents.tsx"
import { AgentsCatalogRoute } from "./AgentsCatalogRoute.tsx"

/**
 * Deliberately unsorted. By sortAgents, code-review comes first although it is inactive, then the
 * active planner, tester and translator, and archivist last.
 */
const agents = [
  { agent_name: "tester", is_active: true },
  { agent_name: "archivist", is_active: false },
  { agent_name: "translator", is_active: true, requires_input: true },
  { agent_name: "code-review", is_active: false },
  { agent_name: "planner", is_active: true }
]

/**
 * Every switch is on by default, so a test names just the one it turns off.
 */
async function open({ hasCatalog = true, isCodeOn = true, isWebOn = true } = {}) {
  const { organization } = aSession()
  const featureFlags = { agents_catalog: hasCatalog }
  answerService({
    "user.session": () => aSession({ organization: { ...organization, featureFlags } }),
    "settings.get": () => ({
      workAccessEnabled: { value: true },
      codeTabEnabled: { value: isCodeOn },
      oskaCodeWebEnabled: { value: isWebOn }
    })
  })
  const service = new ExampleCodeService({ "sessionConfig.listAgents": () => ({ agents }) })
  // Filled by later navigation, so the caller keeps the same array and reads it after its clicks.
  const moves: string[] = []
  await mount(
    <ExampleAgents onMove={(href) => moves.push(href)}>
      <ExampleCodeAccess service={service}>
        <AgentsCatalogRoute />
      </ExampleCodeAccess>
    </ExampleAgents>
  )
  return moves
}

const rows = () => page.getByRole("group", { name: "Agents" }).getByRole("link")

it("lists agents in their order, leads to one, and says why one cannot be chosen", async () => {
  const moves = await open()
  await expect.element(rows()).toHaveLength(5)
  expect(
    rows()
      .elements()
      .map(({ textContent }) => textContent)
  ).toEqual(["code-reviewInactive", "planner", "tester", "translator", "archivistInactive"])
  // Counted from 0, this is tester. One Tab from there reaches translator, the row that waits for
  // input.
  await rows().nth(2).click()
  await userEvent.tab()
  await expect.element(rows().nth(3)).toHaveFocus()
  await expect.element(page.getByRole("tooltip")).toBeInTheDocument()
  await userEvent.keyboard("{Enter}")
  // Still a single move: Enter on the waiting row added none.
  expect(moves).toEqual(["/agents/tester"])
})

it.each([{ hasCatalog: false }, { isCodeOn: false }, { isWebOn: false }])(
  "shows nothing to those who may not use agents: %o",
  async (access) => {
    await open(access)
    // Waits until something is drawn. Without it, the missing rows could merely mean that the page
    // is still empty.
    await expect.element(page.getByRole("heading")).toBeVisible()
    await expect.element(rows()).not.toBeInTheDocument()
  }
)
