/*
 * Runs the list and the editor in a browser against a machine that lives in memory. Each test sets
 * up its skills, opens a screen and acts by the labels a user sees, then looks at the screen, at
 * the skills left or at the events received. A test can also change the machine behind the app's
 * back or have it refuse changes. Unmounting and opening again shows what outlives a screen.
 */
import { TRPCClientError } from "@trpc/client"
import type { ReactNode } from "react"
import { expect, it } from "vitest"
import { page } from "vitest/browser"
import type { HostSkill } from "#shared/service/code/projects.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import {
  ExampleCodeAccess,
  ExampleCodeService
} from "../../../service/code-procedures/examples/ExampleCodeService.tsx"
import { ExampleSkills } from "../examples/ExampleSkills.tsx"
import { wholeMachine } from "./localSkillPaths.ts"
import { LocalSkillPage, NewLocalSkillRoute } from "./LocalSkillRoutes.tsx"
import { LocalSkillsSection } from "./LocalSkillsSection.tsx"

/**
 * Tests name only the fields they care about. The version matters as soon as something is saved,
 * as it must match the one on the machine.
 */
const aHostSkill = (fields: Partial<HostSkill> = {}): HostSkill => ({
  name: "minutes",
  description: "Writes what was decided",
  body: "Decisions first.",
  assets: {},
  version: "1",
  enabled: true,
  projectId: null,
  directoryPath: null,
  ...fields
})

type Place = Pick<HostSkill, "name">

/**
 * Builds the error as the client would from an answer of the server, so the reasons in its data
 * are read the usual way.
 */
const refusalOf = (data: object) =>
  TRPCClientError.from({ error: { message: "No", code: -32009, data } } as never)

/** A machine that keeps skills. `refuse` gives the data of a refusal, as long as there is one. */
function aMachine(first: readonly HostSkill[], refuse: () => object | null = () => null) {
  let skills = first
  const events: unknown[] = []
  // The refusal is asked for at every call, so a test can lift it between two clicks. It is thrown
  // before acting, which leaves the skills as they were.
  const change = (act: () => unknown) => {
    const data = refuse()
    if (data) throw refusalOf(data)
    return act()
  }
  // Skills are told apart by name alone here, so a test cannot keep two of the same name in
  // different folders.
  const find = ({ name }: Place) => skills.find((skill) => skill.name === name)
  // Replaces the skill of the same name or adds a new one; either way it ends up last.
  const put = (skill: HostSkill) => {
    skills = [...skills.filter(({ name }) => name !== skill.name), skill]
    return skill
  }
  // Two services answer: this one for session, settings and events, the one below for the machine
  // itself.
  answerService({
    "user.session": () => aSession(),
    "settings.get": () => ({ oskaCodeLocalEnabled: { value: true } }),
    "skills.trackLocalSkillEvent": (event: unknown) => void events.push(event)
  })
  const service = new ExampleCodeService({
    "hosts.list": () => ({ hosts: [{ kind: "local" }] }),
    "projects.list": () => ({
      items: [{ id: "harbour", kind: "local", rootPaths: ["/work/harbour"] }],
      nextCursor: null
    }),
    "sessionConfig.listHostSkills": () => ({ skills }),
    "sessionConfig.readHostSkill": (place: Place) => find(place) ?? null,
    "sessionConfig.setHostSkillEnabled": (input: Place & { enabled: boolean }) =>
      change(() => put({ ...find(input)!, enabled: input.enabled })),
    "sessionConfig.writeHostSkill": (input: HostSkill & { expectedVersion?: string }) => {
      // The write passes only if the expected version is the current one. For a new skill both are
      // undefined and so match. Each write lengthens the version, "5" becoming "5 and more", so an
      // editor holding the old one is refused next time.
      const { expectedVersion, ...skill } = input
      if (expectedVersion !== find(input)?.version) throw refusalOf({ code: "CONFLICT" })
      return put(aHostSkill({ ...skill, version: `${expectedVersion} and more` }))
    },
    "sessionConfig.deleteHostSkill": ({ name }: Place) =>
      change(() => {
        skills = skills.filter((skill) => skill.name !== name)
      })
  })
  // The skills come from a function because each change puts a new array in place of the old.
  // `write` skips both the refusal and the version check, as another program would.
  return { service, events, write: put, getSkills: () => skills }
}

/**
 * The fixed height gives the full-height editor room, and the toaster stands beside it so that
 * messages can be found.
 */
const open = (service: ExampleCodeService, children: ReactNode) =>
  mount(
    <ExampleSkills>
      <ExampleCodeAccess service={service}>
        <div style={{ height: 800, display: "flex", flexDirection: "column" }}>{children}</div>
      </ExampleCodeAccess>
      <SivoInternalToaster />
    </ExampleSkills>
  )

it("says why a skill was not switched, switches it the next time, and deletes it", async () => {
  // Held in a variable that the machine reads at each change, so setting it to null lets the
  // second click through.
  let refusal: object | null = {
    reason: "config_change_refused",
    configChangeReason: "namespace_collision",
    collidesWith: ["harbour", "tides"]
  }
  const { service, events, getSkills } = aMachine([aHostSkill({ enabled: false })], () => refusal)
  await open(service, <LocalSkillsSection search="" />)
  const toggle = page.getByRole("switch", { name: "Use “minutes”" })
  await toggle.click()
  // The message names both skills that collide, and the switch is off again after it.
  await expect.element(page.getByText(/^harbour and tides are on/)).toBeVisible()
  await expect.element(toggle).not.toBeChecked()
  refusal = null
  await toggle.click()
  await expect.element(toggle).toBeChecked()

  await page.getByRole("button", { name: "Delete “minutes”" }).click()
  await page.getByRole("button", { name: "Delete skill" }).click()
  await expect.element(page.getByText("There are none yet.")).toBeVisible()
  expect(getSkills()).toEqual([])
  // The refused first click is missing here: only the later enabling and the deletion count. The
  // events are polled for, since the app sends them without waiting.
  const ofHost = { skillName: "minutes", skillScope: "host" }
  await expect
    .poll(() => events)
    .toEqual([
      { ...ofHost, action: "enable" },
      { ...ofHost, action: "delete" }
    ])
})

it("asks before it takes the place of what another program has written", async () => {
  const { service, write, getSkills } = aMachine([aHostSkill()])
  await open(service, <LocalSkillPage name="minutes" location={wholeMachine} />)
  const description = page.getByRole("textbox", { name: "Description" })
  await description.fill("After each meeting")
  // The editor still holds version "1" while the machine now has "5", so the first save meets a
  // conflict and the question appears.
  write(aHostSkill({ version: "5", body: "By another program." }))
  const save = page.getByRole("button", { name: "Save", exact: true })
  await save.click()
  await page.getByRole("button", { name: "Save mine" }).click()
  // A disabled button shows that nothing is left unsaved, so the second write has gone through.
  await expect.element(save).toBeDisabled()
  await expect.element(description).toHaveValue("After each meeting")
  // The whole skill of the editor has won, so the body of the other program is gone as well, not
  // just the description.
  expect(getSkills()).toMatchObject([
    { description: "After each meeting", body: "Decisions first." }
  ])
})

it("lets go of unsaved changes, when they are discarded and with the skill", async () => {
  const { service, write, getSkills } = aMachine([aHostSkill()])
  const leave = await open(service, <LocalSkillPage name="minutes" location={wholeMachine} />)
  const description = page.getByRole("textbox", { name: "Description" })
  await description.fill("After each meeting")
  await page.getByRole("button", { name: "Discard changes" }).click()
  // The exact name is needed, as "Discard changes" would match too.
  await page.getByRole("button", { name: "Discard", exact: true }).click()
  await expect.element(description).toHaveValue("Writes what was decided")

  // This text is left unsaved on purpose: deleting the skill has to take the draft along.
  await description.fill("Never")
  await page.getByRole("button", { name: "Delete", exact: true }).click()
  await page.getByRole("button", { name: "Delete skill" }).click()
  // The screen may go only after the machine has deleted the skill.
  await expect.poll(getSkills).toEqual([])
  leave()
  // A skill of the same name comes back with other text. If the draft had survived, the field
  // would show "Never" instead.
  write(aHostSkill({ description: "By an agent" }))
  await open(service, <LocalSkillPage name="minutes" location={wholeMachine} />)
  await expect.element(description).toHaveValue("By an agent")
})

it("finds skills of this computer by what the page is searched for", async () => {
  // One name matches and one does not, so the test also notices a search that lets everything
  // through.
  const { service } = aMachine([
    aHostSkill({ name: "weekly-minutes" }),
    aHostSkill({ name: "tides" })
  ])
  await open(service, <LocalSkillsSection search="Weekly min" />)
  await expect.element(page.getByText("weekly-minutes")).toBeVisible()
  expect(page.getByText("tides", { exact: true }).elements()).toEqual([])
})

it("remembers for which folder a new skill is written", async () => {
  const { service } = aMachine([])
  const place = page.getByRole("combobox", { name: "Where the skill counts" })
  const leave = await open(service, <NewLocalSkillRoute />)
  await place.click()
  await page.getByRole("option", { name: "/work/harbour" }).click()
  await expect.element(place).toHaveTextContent("/work/harbour")
  // No text was typed, so the chosen folder alone must be enough to keep a draft past the
  // unmounting.
  leave()
  await open(service, <NewLocalSkillRoute />)
  await expect.element(place).toHaveTextContent("/work/harbour")
})
