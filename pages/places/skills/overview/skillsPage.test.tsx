/*
 * Drives the skills page in a browser against answers that the tests give in place of the service.
 * `answerSkills` takes the skills and the hooks that run before a read or a change, and returns
 * the calls it has seen, so that a test can hold back, refuse or count them. `open` mounts the
 * page with the toaster beside it, since refusals are told there; the other helpers find rows,
 * switches and menus by their accessible names. Where answers are held back, the test settles them
 * one by one and looks at what the page shows in between.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { DREVO_SKILL_ENABLE_STATE } from "#shared/records/skills/enableState.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { SivoInternalToaster } from "../../../base/design-system/index.ts"
import { answerSkills, aSkill, inWorkspace } from "../examples/answerSkills.ts"
import { ExampleSkills } from "../examples/ExampleSkills.tsx"
import { updateSkillEnablePolicy } from "./enablePolicy.ts"
import { readSkillImportDraft } from "./importDraft.ts"
import { SkillsPage } from "./SkillsPage.tsx"

// Set anew for each test, since the number of rows in sight depends on it.
beforeEach(() => page.viewport(900, 800))

/**
 * The column has a fixed height, so that a long list can't stretch the page and few of its rows
 * are in sight. `onMove` is spread in only if it was given, so the prop is otherwise absent and
 * not undefined.
 */
const open = (onMove?: (href: string) => void) =>
  mount(
    <ExampleSkills {...(onMove && { onMove })}>
      <div style={{ height: 800, display: "flex", flexDirection: "column" }}>
        <SkillsPage />
      </div>
      <SivoInternalToaster />
    </ExampleSkills>
  )

/**
 * Titles of the drawn rows, from top to bottom. Rows are found as links, and the lookahead leaves
 * out those whose name begins with “New skill”. The title is the text of the first element in a
 * row that has an id.
 */
const rows = () =>
  page
    .getByRole("link", { name: /^(?!New skill)/ })
    .elements()
    .map((row) => row.querySelector("[id]")?.textContent)
const switchOf = (title: string) => page.getByRole("switch", { name: `Use “${title}”` })
const choose = async (title: string, action: string) => {
  await page.getByRole("button", { name: `More for “${title}”` }).click()
  await page.getByRole("menuitem", { name: action }).click()
}
/**
 * Options are looked for on the whole page and not within the combobox, so no other list may be
 * open at the time.
 */
const pick = async (name: string, choice: string) => {
  await page.getByRole("combobox", { name }).click()
  await page.getByRole("option", { name: choice }).click()
}

/**
 * As `beforeChange` it makes each change fail, by a promise that rejects.
 */
const refuse = async (): Promise<void> => {
  throw new Error("Refused")
}

it("finds one of 500 skills, and draws those in sight", async () => {
  // Even indexes are the user's own: 250 of the 500, the number that the heading has to show.
  const skills = Array.from({ length: 500 }, (_, index) =>
    aSkill({ skillId: `${index}`, title: `Pier ${index}`, isOwner: index % 2 === 0 })
  )
  answerSkills({ skills })
  await open()
  await expect.element(page.getByRole("heading", { name: "Yours 250" })).toBeVisible()
  // A loose bound. It fails if the whole list is drawn, but doesn't depend on the exact height of
  // a row.
  expect(rows().length).toBeLessThan(40)
  // Other case, blanks at both ends and two in the middle: the search has to see past all of them.
  await userEvent.fill(page.getByRole("searchbox"), " PIER  499 ")
  await expect.poll(rows).toEqual(["Pier 499"])
  await userEvent.fill(page.getByRole("searchbox"), "quay")
  await expect.element(page.getByText("No skill matches")).toBeVisible()
})

it("sends switches in their order, and shows what the service has taken in the end", async () => {
  // One entry for each change that has reached the service, in that order. The test settles them
  // by index.
  const answers: PromiseWithResolvers<void>[] = []
  const calls = answerSkills({
    skills: [aSkill()],
    beforeChange() {
      const answer = Promise.withResolvers<void>()
      answers.push(answer)
      return answer.promise
    }
  })
  await open()
  const minutes = switchOf("Minutes")
  // Three presses while the first answer is still out. The switch has to follow each at once,
  // although the later two have not been sent.
  for (const isOn of [true, false, true]) {
    await minutes.click()
    await expect.element(minutes).toHaveAttribute("aria-checked", `${isOn}`)
  }
  const sent = () => calls.filter((call) => call.startsWith("skills.setEnabled"))
  // The others wait in the mutation scope until the one before them is settled, so each answer
  // lets one more call through.
  expect(sent()).toHaveLength(1)
  answers[0]!.resolve()
  await expect.poll(sent).toHaveLength(2)
  // Refuses switching off. The third press is still pending, so `onError` finds two switchings and
  // leaves the shown state alone.
  answers[1]!.reject(new Error("Refused"))
  await expect.poll(sent).toHaveLength(3)
  // It was on when the second press was refused, and so it is after the third.
  await expect.element(minutes).toBeChecked()
  // Now no other press is pending, so the page goes back to what the service took last: on, from
  // the first answer, and not off as at the start.
  answers[2]!.reject(new Error("Refused"))
  await expect
    .element(page.getByText("The skill couldn’t be switched. Try again.").first())
    .toBeVisible()
  await expect.element(minutes).toBeChecked()
})

it("keeps two skills of one name from being on, and a forced one from being off", async () => {
  const forced = updateSkillEnablePolicy({
    enablePolicy: DREVO_SKILL_ENABLE_STATE.ForcedOn,
    skill: aSkill({ skillId: "tax", title: "Tax words", ...inWorkspace }),
    skillId: "tax"
  })
  // “minutes ” differs from “Minutes” in case and by a blank at its end, and still counts as the
  // same name.
  const calls = answerSkills({
    skills: [aSkill({ isEnabled: true }), aSkill({ skillId: "other", title: "minutes " }), forced]
  })
  await open()
  await switchOf("minutes ").click()
  await expect
    .element(page.getByText("“Minutes” has the same name and is on. Switch it off first."))
    .toBeVisible()
  await expect.element(switchOf("Tax words")).toBeDisabled()
  // The conflict is found before anything is sent. The prefix takes in the calls for policy and
  // sharing scope besides `skills.setEnabled`.
  expect(calls.filter((call) => call.startsWith("skills.set"))).toEqual([])
})

it("puts back what the service doesn't delete", async () => {
  // The middle one is deleted, so that the order tells whether it comes back to its own place and
  // not to an end.
  const skills = ["a", "b", "c"].map((skillId) => aSkill({ skillId, title: skillId }))
  const service = { skills, beforeChange: refuse as typeof refuse | undefined }
  answerSkills(service)
  await open()
  await choose("b", "Delete")
  await page.getByRole("alertdialog").getByRole("button", { name: "Delete skill" }).click()
  await expect.element(page.getByText("The skill couldn’t be deleted. Try again.")).toBeVisible()
  await expect.poll(rows).toEqual(["a", "b", "c"])
})

it("leaves the question open when a policy is refused", async () => {
  const skill = aSkill({ canSetEnablePolicy: true, ...inWorkspace })
  answerSkills({ skills: [skill], beforeChange: refuse })
  await open()
  await choose("Minutes", "Who has it on…")
  // `exact` keeps a longer name that contains “Everyone” from matching too.
  await page.getByRole("radio", { name: "Everyone", exact: true }).click()
  await page.getByRole("button", { name: "Save" }).click()
  await expect.element(page.getByText("That couldn’t be saved. Try again.")).toBeVisible()
  await expect.element(page.getByRole("dialog")).toBeVisible()
  await page.getByRole("button", { name: "Cancel" }).click()
  // The list showed the new policy as soon as it was sent. The refusal has to bring back the skill
  // as it was before, which is off.
  await expect.element(switchOf("Minutes")).not.toBeChecked()
})

it("imports a skill, and says why it can't", async () => {
  const moves: string[] = []
  answerSkills({ skills: [aSkill()] })
  await open((href) => moves.push(href))
  await expect.element(switchOf("Minutes")).toBeVisible()
  const input = document.querySelector<HTMLInputElement>("input[type=file]")!
  // Hides the outer `pick` within this test. A `DataTransfer` is used because a `FileList` can't
  // be constructed directly. Setting `files` from a script fires no event, so one is sent by hand,
  // and it has to bubble to reach React's listener at the root.
  const pick = (name: string, text: string) => {
    const files = new DataTransfer()
    files.items.add(new File([text], name))
    input.files = files.files
    input.dispatchEvent(new Event("change", { bubbles: true }))
  }
  // The content would do, but the ending of the name is looked at before anything is read.
  pick("SKILL.txt", "---\nname: Tides\n---\n")
  await expect.element(page.getByText("That is no skill. Choose a Markdown file.")).toBeVisible()
  pick("SKILL.md", "No name")
  await expect
    .element(page.getByText("That file can’t be read as a skill. It needs a name at its top."))
    .toBeVisible()
  // A million bytes, against a limit of 256 * 1024 = 262,144.
  pick("SKILL.md", "x".repeat(1_000_000))
  await expect.element(page.getByText("“SKILL.md” is too large. It can have 256 KB.")).toBeVisible()
  // Three refusals have neither moved the user nor left a draft.
  expect([moves, readSkillImportDraft()]).toEqual([[], undefined])
  pick("SKILL.md", "---\nname: Tides\n---\n\nLook up the tide first.")
  await expect.poll(() => moves).toEqual(["/skills/new"])
  expect(readSkillImportDraft()).toMatchObject({
    values: { title: "Tides", body: "Look up the tide first.", assets: {} }
  })
})

it("shares a skill with a person, then with the workspace", async () => {
  const share = { subject: { userId: "idris" }, relation: "viewer" }
  const calls = answerSkills({ skills: [aSkill()], shares: [share] })
  await open()
  await choose("Minutes", "Share…")
  await pick("What Idris Okafor may do", "Can edit")
  await pick("Access of the workspace", "Has access")
  // Closes the dialog to look at the list, where the skill now stands among those of the
  // workspace.
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("region", { name: "In your workspace" })).toBeVisible()
  // `setS` lets `setSharingScope` through but not `setEnabled`. A new relation for Idris goes out
  // as one call that adds the new share and removes the old one.
  expect(calls.filter((call) => /skills.(change|setS)/.test(call))).toEqual([
    `skills.changeShares ${JSON.stringify({
      skillId: "minutes",
      add: [{ subject: { userId: "idris" }, relation: "editor" }],
      remove: [{ subject: { userId: "idris" }, relation: "viewer" }]
    })}`,
    `skills.setSharingScope ${JSON.stringify({
      skillId: "minutes",
      sharingScope: "workspace",
      workspaceRelation: "viewer"
    })}`
  ])
})

it("takes back the one change of shares that is refused", async () => {
  const answers: PromiseWithResolvers<void>[] = []
  answerSkills({
    skills: [aSkill()],
    shares: [{ subject: { userId: "idris" }, relation: "viewer" }],
    beforeChange() {
      const answer = Promise.withResolvers<void>()
      answers.push(answer)
      return answer.promise
    }
  })
  await open()
  await choose("Minutes", "Share…")
  const idris = page.getByRole("combobox", { name: "What Idris Okafor may do" })
  const workspace = page.getByRole("combobox", { name: "Access of the workspace" })
  await pick("What Idris Okafor may do", "Can edit")
  await pick("Access of the workspace", "Has access")
  // The first answer belongs to Idris and the second to the workspace. Refusing the first may undo
  // that change alone.
  answers[0]!.reject(new Error("Refused"))
  await expect.element(page.getByText("That couldn’t be changed. Try again.")).toBeVisible()
  await expect.element(idris).toHaveTextContent("Can use")
  await expect.element(workspace).toHaveTextContent("Has access")
  answers[1]!.reject(new Error("Refused"))
  await expect.element(workspace).toHaveTextContent("No access")
  // Looked at again, since going back to a copy from before the second change could bring “Can
  // edit” back.
  await expect.element(idris).toHaveTextContent("Can use")
})

it("says that a skill can't be shared now, and shares it later", async () => {
  // Looked up at each read, so the same answers fail at first and succeed later.
  let isAway = true
  answerSkills({ skills: [aSkill()], beforeRead: async () => (isAway ? refuse() : undefined) })
  await open()
  await choose("Minutes", "Share…")
  await expect.element(page.getByText("The skill couldn’t be loaded.")).toBeVisible()
  isAway = false
  // Asks for the same skill again. That opens the dialog only because the failed try has cleared
  // the choice.
  await choose("Minutes", "Share…")
  await expect.element(page.getByRole("dialog", { name: "Share" })).toBeVisible()
})
