/*
 * Browser tests of the skill editor against a service that keeps one skill in memory. A test sets
 * up the answers, mounts the page of a new or a saved skill, types and clicks as a person would,
 * and then looks at the page and at what the service was sent. Through `beforeSave` a test can
 * refuse a save or hold it back, which is how failing, overlapping and conflicting saves come
 * about.
 */
import { TRPCClientError } from "@trpc/client"
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { SkillText, SkillUpdate, SkillWithText } from "#shared/service/skills.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerService } from "../../../service/account/examples/answerService.ts"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { aSkill } from "../examples/answerSkills.ts"
import { ExampleSkills } from "../examples/ExampleSkills.tsx"
import { readSkillImportDraft, setSkillImportDraft } from "../overview/importDraft.ts"
import { NewSkillRoute, SkillPage } from "./SkillEditorRoutes.tsx"

beforeEach(() => page.viewport(1000, 800))

interface SkillService {
  readonly skill?: Partial<SkillWithText>
  /** Is asked before a skill is saved, and may refuse. */
  readonly beforeSave?: () => unknown
}

/** A service that keeps the texts of one skill. */
function answerSkill({ skill: fields, beforeSave = () => {} }: SkillService = {}) {
  // The tests get this very object, so one can replace `service.skill` to act as somebody else,
  // and the next read answers with that.
  const service = {
    skill: { ...aSkill(), body: "Decisions first.", assets: {}, ownerId: "nora", ...fields },
    sent: [] as (SkillText | SkillUpdate)[]
  }
  const save = async (text: SkillText | SkillUpdate) => {
    // Noted before `beforeSave` is asked, so that it can look at the newest entry. Refused saves
    // are therefore in the list, too.
    service.sent.push(text)
    await beforeSave()
    // Counted after the wait, from whatever is saved by then. When `beforeSave` throws, the skill
    // and its version stay as they were. A created skill keeps the id "minutes" and also counts up
    // from the version that is there.
    const version = service.skill.version + 1
    service.skill = { ...service.skill, ...text, version }
    return service.skill
  }
  // Creating and updating share one function, so both end up in `sent`. The second skill in the
  // list makes "Tone" a name that is taken.
  answerService({
    "user.session": () => aSession(),
    "skills.list": () => ({ data: [service.skill, aSkill({ skillId: "tone", title: "Tone" })] }),
    "skills.get": () => service.skill,
    "skills.create": save,
    "skills.update": save,
    "skills.shares": () => []
  })
  return service
}

/**
 * Gives back what `mount` gives, with which a test can leave the page again. The toaster is
 * mounted too, because a failed save is told in a toast.
 */
const open = (what: "new" | "saved") =>
  mount(
    <ExampleSkills>
      <div style={{ height: 800, display: "flex", flexDirection: "column" }}>
        {what === "new" ? <NewSkillRoute /> : <SkillPage skillId="minutes" />}
      </div>
      <SivoInternalToaster />
    </ExampleSkills>
  )

const name = page.getByRole("textbox", { name: "Name" })
/**
 * Without `exact` this would also find the button "Save mine" of the conflict dialog. Locators
 * search anew at each use, so these two serve every mount.
 */
const save = page.getByRole("button", { name: "Save", exact: true })

it("keeps what was written when the service refuses it, and when the page is left", async () => {
  let isRefused = true
  const service = answerSkill({
    beforeSave() {
      if (isRefused) throw new Error("Refused")
    }
  })
  const leave = await open("saved")
  await expect.element(save).toBeDisabled()
  await userEvent.fill(name, "Weekly minutes")
  await save.click()
  await expect.element(page.getByText(/^The skill couldn’t be saved/)).toBeVisible()
  await expect.element(name).toHaveValue("Weekly minutes")

  // The service still has the old title at this point, so "Weekly minutes" can only come back from
  // the draft.
  leave()
  isRefused = false
  await open("saved")
  await expect.element(name).toHaveValue("Weekly minutes")
  // The click puts the focus into the editor. This second save goes by the keyboard rather than by
  // the button.
  await userEvent.click(name)
  await userEvent.keyboard("{Control>}s{/Control}")
  await expect.element(save).toBeDisabled()
  expect(service.skill).toMatchObject({ title: "Weekly minutes", body: "Decisions first." })
})

it("leaves to be saved what is written while a save is on its way", async () => {
  // Holds each save open until the test resolves it, which leaves time to type while the first is
  // under way.
  const answer = Promise.withResolvers<void>()
  const service = answerSkill({ beforeSave: () => answer.promise })
  await open("saved")
  await userEvent.fill(name, "Weekly minutes")
  await save.click()
  await userEvent.fill(name, "Minutes of the week")
  answer.resolve()
  // Once the button is no longer busy the first save is done, and its answer must not have
  // replaced the newer name.
  await expect.element(save).not.toHaveAttribute("aria-busy")
  await expect.element(name).toHaveValue("Minutes of the week")
  await save.click()
  await expect.element(save).toBeDisabled()
  // The first save turns version 1 into 2, so what was typed meanwhile has to be sent as a change
  // of 2. Had it kept 1, a service that compares versions would report a conflict.
  expect(service.sent).toMatchObject([
    { title: "Weekly minutes", expectedVersion: 1 },
    { title: "Minutes of the week", expectedVersion: 2 }
  ])
})

it("asks before it takes the place of what somebody else has saved", async () => {
  const service = answerSkill({
    beforeSave() {
      const { expectedVersion } = service.sent.at(-1) as SkillUpdate
      // Passes a save that knows the current version and refuses another with the code CONFLICT,
      // the one for which the editor asks instead of showing a toast.
      if (expectedVersion === service.skill.version) return
      const shape = { message: "", code: -32009, data: { code: "CONFLICT", httpStatus: 409 } }
      throw TRPCClientError.from({ error: shape } as never)
    }
  })
  await open("saved")
  await userEvent.fill(name, "Weekly minutes")
  // The open page still counts on version 1, while the service is now at 5.
  service.skill = { ...service.skill, version: 5, body: "By somebody else." }
  await save.click()
  await page.getByRole("button", { name: "Save mine" }).click()
  await expect.element(save).toBeDisabled()
  // The first try expects 1 and is refused. "Save mine" reads the version again, sends 5, and the
  // service makes it 6. The whole text is sent, so the other person's body is replaced as well.
  expect(service.skill).toMatchObject({ version: 6, title: "Weekly minutes" })
  expect(service.skill.body).toBe("Decisions first.")
})

it("says what keeps a new skill from being saved", async () => {
  const service = answerSkill()
  // Three things are wrong at once: the title is taken, the body has 6 characters where 10 are
  // needed, and the file name has to change. The last is told before anybody tries to save.
  setSkillImportDraft({ title: "Tone", description: "", body: "Short.", assets: { "a.exe": "" } })
  await open("new")
  await expect.element(page.getByText(/Rename: a.exe$/)).toBeVisible()
  await save.click()
  await expect.element(page.getByText("There is a skill called “Tone” already.")).toBeVisible()
  await expect.element(page.getByText("SKILL.md needs at least 10 characters.")).toBeVisible()
  expect(service.sent).toEqual([])
})

it("makes one skill of what is written before and while it is saved for the first time", async () => {
  const answer = Promise.withResolvers<void>()
  const service = answerSkill({ beforeSave: () => answer.promise })
  setSkillImportDraft({ title: "Tides", description: "", body: "High and low.", assets: {} })
  await open("new")
  await save.click()
  await userEvent.fill(name, "Tides of the week")
  answer.resolve()
  // The button belongs to a skill that is saved, so waiting for it waits until the editor has
  // moved on from the new one.
  await expect.element(page.getByRole("button", { name: "Share", exact: true })).toBeVisible()
  await expect.element(name).toHaveValue("Tides of the week")
  await save.click()
  await expect.element(save).toBeDisabled()
  // The second save must be an update of the skill that the first one made, with its id and the
  // version 2 that came back. Another create would leave two skills.
  expect(service.sent).toEqual([
    { title: "Tides", description: "", body: "High and low.", assets: {} },
    expect.objectContaining({ skillId: "minutes", title: "Tides of the week", expectedVersion: 2 })
  ])
  // A draft that stayed would fill the next new skill with the same text.
  expect(readSkillImportDraft()).toBeUndefined()
})

it("opens the file that is meant when others answer, too", async () => {
  // All three names answer "file-49", if only loosely in the case of "file-429.md". The one that
  // is meant lies in the last folder, so by the order of names alone Enter would open another.
  answerSkill({
    skill: { assets: { "a/file-429.md": "", "b/file-490.md": "", "c/file-49.md": "" } }
  })
  await open("saved")
  await page.getByRole("button", { name: "Find a file" }).click()
  await userEvent.fill(page.getByPlaceholder("Search files"), "file-49")
  await userEvent.keyboard("{Enter}")
  await expect
    .element(page.getByTitle("c/file-49.md").first())
    .toHaveAttribute("aria-selected", "true")
})

it("draws of many files only those that somebody looks through", async () => {
  const paths = Array.from({ length: 500 }, (_, index) => `notes-${index}.md`)
  answerSkill({ skill: { assets: Object.fromEntries(paths.map((path) => [path, ""])) } })
  await open("saved")
  await page.getByRole("button", { name: "Find a file" }).click()
  const options = page.getByRole("option")
  await expect.element(options.first()).toBeVisible()
  // Far fewer than the 500 files, which shows that the rows are drawn in parts.
  expect(options.elements().length).toBeLessThan(150)
  await userEvent.keyboard("{End}")
  await expect.poll(() => options.elements().length).toBeGreaterThan(50)
})

it("shows a skill to those who may not change it", async () => {
  answerSkill({ skill: { canEdit: false, isOwner: false } })
  await open("saved")
  await expect.element(page.getByText("Read only")).toBeVisible()
  await expect.element(page.getByRole("heading", { name: "Minutes" })).toBeVisible()
  // `elements()` looks at once and does not wait. The heading has to be there first, or a page
  // that is not drawn yet would pass as well.
  expect(page.getByRole("textbox", { name: "Name" }).elements()).toEqual([])
  expect(save.elements()).toEqual([])
})
