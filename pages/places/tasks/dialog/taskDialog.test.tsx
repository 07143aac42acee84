/*
 * Drives the task dialog and the tasks page in a browser against a service that is answered in
 * memory, and checks what people see and what the service receives. The array from answer collects
 * the saved tasks; edit mounts the dialog alone, openPage the whole page. Saving is asynchronous,
 * so the tests wait for the array to fill or for the button to be busy before they read an entry.
 */
import { beforeEach, expect, it, onTestFinished, vi } from "vitest"
import { cdp, page, userEvent } from "vitest/browser"
import type { NewTask, TaskUpdate } from "#shared/service/scheduledTask.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aSession } from "../../../service/account/examples/aSession.ts"
import { answerTasks, type TasksService } from "../examples/answerTasks.ts"
import { aTask, taskId } from "../examples/aTask.ts"
import { ExampleTasks } from "../examples/ExampleTasks.tsx"
import { TasksPage } from "../overview/TasksPage.tsx"
import { readRememberedConnectors, rememberConnectors } from "../rememberedConnectors.ts"
import { CREATE_TASK_DRAFT_STORAGE_KEY, taskDrafts } from "./draft/createTaskDraft.ts"
import { TaskDialog, type TaskDialogProps } from "./TaskDialog.tsx"

// The draft of a new task is forgotten through taskDrafts too, once the drafts are loaded. What
// one test typed would otherwise greet the next one.
beforeEach(async () => {
  localStorage.clear()
  const drafts = taskDrafts(aSession())
  await drafts.whenLoaded()
  drafts.forget(CREATE_TASK_DRAFT_STORAGE_KEY)
})

type Saved = Partial<NewTask & TaskUpdate>

/**
 * A task is noted before the test's own onSave is awaited, so saves that are refused or still
 * pending are in the array too.
 */
function answer(service: TasksService = {}) {
  const saved: Saved[] = []
  answerTasks({
    ...service,
    // Stands after the spread, so it takes the place of the test's onSave and has to call that one
    // itself.
    async onSave(task) {
      saved.push(task)
      await service.onSave?.(task)
    }
  })
  return saved
}

async function edit(props: Partial<TaskDialogProps>, service: TasksService = {}) {
  // An update looks its task up by id, so the task of the dialog must be in the service as well.
  // What the test passes comes last and wins.
  const saved = answer({ tasks: props.task ? [props.task] : [], ...service })
  await mount(
    <ExampleTasks>
      <TaskDialog onClose={() => {}} {...props} />
    </ExampleTasks>
  )
  return saved
}

/**
 * Locators search anew at each use, so they can be made here before anything is mounted.
 */
const name = page.getByRole("textbox", { name: "Name" })
const prompt = page.getByRole("textbox", { name: "What to do" })
const create = page.getByRole("button", { name: "Create task" })
const save = page.getByRole("button", { name: "Save" })

it("makes one task by a double click, with the user's clock and without any connector", async () => {
  // Keeps the save pending, so that the second click falls into it and the busy button can be
  // seen.
  const answer = Promise.withResolvers<void>()
  const saved = await edit({}, { onSave: () => answer.promise })
  await name.fill(" Tides ")
  await create.click()
  await expect.element(page.getByText("Say what the assistant should do.")).toBeVisible()
  await prompt.click()
  await userEvent.keyboard("When is high tide?")
  await create.dblClick()
  await expect.element(create).toHaveAttribute("aria-busy")
  // Three clicks make one save: the first was stopped by the empty prompt, and the last came while
  // a save was under way.
  expect(saved).toHaveLength(1)
  answer.resolve()
  expect(saved[0]).toMatchObject({
    name: "Tides",
    promptConfig: { message: [{ type: "text", text: "When is high tide?" }] },
    schedule: {
      cron: "0 9 * * *",
      timeZone: Intl.DateTimeFormat().resolvedOptions().timeZone
    },
    connectorAutoApproval: { mode: "selected", connectorIds: [] }
  })
})

/**
 * Sets the browser's time zone through the DevTools protocol. An empty id lifts the override.
 */
const travelTo = async (timezoneId: string) => {
  await cdp().send("Emulation.setTimezoneOverride", { timezoneId })
}

it("runs on the day that is pressed and at the time that is typed, wherever its user is", async () => {
  // Registered before the zone changes, so a failing test does not leave Tokyo to those after it.
  onTestFinished(() => travelTo(""))
  const saved = await edit({ task: aTask() })
  await travelTo("Asia/Tokyo")
  const time = page.getByRole("combobox", { name: "Time" })
  // Each way of typing a time ends as hours and minutes on a 24-hour clock. Only the last one,
  // 19:30, is there to be saved.
  for (const [typed, shown] of [
    ["1:30", "01:30"],
    ["19h45", "19:45"],
    ["7:30 pm", "19:30"]
  ]) {
    await time.click()
    // Selects the old time first, so that the typed one replaces it.
    await userEvent.keyboard(`{Control>}a{/Control}${typed}`)
    await expect.element(time).toHaveValue(shown)
  }
  await userEvent.keyboard("{Escape}")
  await page.getByRole("button", { name: "Tuesday" }).click()
  await save.click()
  // Minute 30 and hour 19 come from the typed time. Monday, 1, was in the example task already,
  // and Tuesday, 2, joins it. The zone shifts neither hour nor day.
  await expect.poll(() => saved[0]?.schedule).toMatchObject({ cron: "30 19 * * 1,2" })
})

it.each([
  { when: "are on their way", libraries: () => new Promise<never>(() => {}), kept: ["a", "b"] },
  { when: "have failed", libraries: () => Promise.reject(new Error("503")), kept: ["a", "b"] },
  { when: "are there", libraries: () => [{ id: "b", name: "Recipes" }], kept: ["b"] }
])("leaves a task its libraries until they $when", async ({ libraries, kept }) => {
  const task = aTask()
  // No project is in the service, so "gone" falls away in all three cases, whatever becomes of the
  // libraries.
  const promptConfig = { ...task.promptConfig, libraries: ["a", "b"], projectId: "gone" }
  const saved = await edit({ task: { ...task, promptConfig } }, { libraries })
  // "None" shows that the empty list of projects has arrived. A save before that would still carry
  // "gone".
  await expect.element(page.getByRole("combobox", { name: "Project" })).toHaveTextContent("None")
  // Only when the list is there does a name appear, and only then may "a" be missing from what is
  // saved.
  if (kept.length === 1) {
    const field = page.getByRole("combobox", { name: "Libraries" })
    await expect.element(field).toHaveTextContent("Recipes")
  }
  await name.fill("Tuesday briefing")
  await save.click()
  await expect.poll(() => saved).toHaveLength(1)
  expect(saved[0]).toMatchObject({
    id: taskId,
    name: "Tuesday briefing",
    promptConfig: { libraries: kept, projectId: null }
  })
  // An update carries what was changed, and nobody touched the schedule here.
  expect(saved[0]).not.toHaveProperty("schedule")
  // It may have been withdrawn elsewhere meanwhile.
  expect(saved[0]).not.toHaveProperty("connectorAutoApproval")
})

it("still has everything when the service refuses, and sends the same task again", async () => {
  // Holds one error: the first save takes it and fails, the second finds none and goes through.
  const refusals = [new Error("503")]
  const saved = await edit(
    {},
    {
      onSave: () => {
        const refusal = refusals.pop()
        if (refusal) throw refusal
      }
    }
  )
  await name.fill("Tides")
  await prompt.click()
  await userEvent.keyboard("High tide?")
  await create.click()
  await expect
    .element(page.getByText("The task couldn’t be saved.", { exact: false }))
    .toBeVisible()
  await create.click()
  await expect.poll(() => saved).toHaveLength(2)
  // The id outlives the refusal, so a second attempt means the same task and not another one.
  expect(saved[0]!.id).toBe(saved[1]!.id)
})

// The way to "all" and back ends with "tides" chosen again, so the update holds nothing but the
// id.
it("brings the earlier choice of connectors back after “all”", async () => {
  const connectorAutoApproval = { mode: "selected" as const, connectorIds: ["tides"] }
  const saved = await edit({ task: aTask({ connectorAutoApproval }) })
  await page.getByText("All connectors").click()
  await page.getByText("Only those that you choose").click()
  await save.click()
  // Nothing has changed in the end.
  await expect.poll(() => saved).toEqual([{ id: taskId }])
})

it("brings no older choice back when “all” is withdrawn one day", async () => {
  // Stands for a choice remembered at some earlier time. Saving "all" has to overwrite it with the
  // one that was in force until now, "tides".
  rememberConnectors(taskId, ["withdrawn long ago"])
  const connectorAutoApproval = { mode: "selected" as const, connectorIds: ["tides"] }
  const saved = await edit({ task: aTask({ connectorAutoApproval }) })
  await page.getByText("All connectors").click()
  await save.click()
  await expect.poll(() => saved).toHaveLength(1)
  expect(readRememberedConnectors(taskId)).toEqual(["tides"])
})

it("saves what is written while the service takes its time", async () => {
  const first = Promise.withResolvers<void>()
  const onClose = vi.fn()
  const saved = await edit({ task: aTask(), onClose }, { onSave: () => first.promise })
  await name.fill("Tides")
  await save.click()
  // The first save must be under way before the name changes again, or both edits would go out as
  // one.
  await expect.poll(() => saved).toHaveLength(1)
  await name.fill("Tides and wind")
  first.resolve()
  await expect.poll(() => onClose.mock.calls).toHaveLength(1)
  // The later name goes out in a save of its own without another click, and the dialog closes
  // once, with both sent.
  expect(saved.map(({ name }) => name)).toEqual(["Tides", "Tides and wind"])
})

const openPage = () =>
  mount(
    <ExampleTasks>
      <TasksPage seedKey="nora" />
    </ExampleTasks>
  )

it("finds a task again that was not finished, and asks before another one takes its place", async () => {
  answer()
  const leave = await openPage()
  await page.getByRole("button", { name: "New task" }).click()
  await name.fill("Tides")
  await prompt.click()
  await userEvent.keyboard("When is high tide?")
  // The window goes with the last letter.
  dispatchEvent(new Event("pagehide"))
  // Takes the first page away, so the second can have the text only from the stored draft.
  leave()

  await openPage()
  // Starting from an example would replace the draft, so the page asks. After "Cancel" the draft
  // must still be whole.
  await page.getByRole("button", { name: /^News of your trade/ }).click()
  const question = page.getByRole("alertdialog")
  await expect.element(question.getByText("Begin another task?")).toBeVisible()
  await question.getByRole("button", { name: "Cancel" }).click()
  await page.getByRole("button", { name: "Go on" }).click()
  await expect.element(name).toHaveValue("Tides")
  await expect.element(prompt).toHaveTextContent("When is high tide?")
})

it("offers no task to go on with that was made after its dialog had closed", async () => {
  const made = Promise.withResolvers<void>()
  answer({ onSave: () => made.promise })
  await openPage()
  await page.getByRole("button", { name: "New task" }).click()
  await name.fill("Tides")
  await prompt.click()
  await userEvent.keyboard("When is high tide?")
  await create.click()
  await expect.element(create).toHaveAttribute("aria-busy")
  // Closes the dialog while the save is pending. Until that ends, the task still counts as
  // unfinished and is offered again.
  await userEvent.keyboard("{Escape}")
  const unfinished = page.getByText("You were writing a task")
  await expect.element(unfinished).toBeVisible()
  // Now the task exists, and going on with its draft would be pointless, so the offer has to
  // disappear by itself.
  made.resolve()
  await expect.element(unfinished).not.toBeInTheDocument()
})
