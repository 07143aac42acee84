/*
 * Plays through hiring in a real browser, by keys alone in one test and through the dialog in the
 * other. An answering service in memory records each request, so the tests can compare what was
 * asked with what the person saw. Focus is checked between the steps, because the keys that follow
 * go wherever it stands.
 */
import { beforeEach, expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { HireInput } from "#shared/service/bots/kivets.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { aKivet, aKivetList } from "../../../bots/faces/examples/exampleKivets.ts"
import { ExamplePerson } from "../../../bots/procedures/examples/ExamplePerson.tsx"
import { refusal } from "../../../bots/procedures/examples/refusal.ts"
import { NewChonkDialogHost } from "./dialog/NewChonkDialogHost.tsx"
import { NewKivet } from "./dialog/NewKivet.tsx"
import { NewChonkPage } from "./NewChonkPage.tsx"

beforeEach(() => page.viewport(1100, 800))

/** Takes everybody on whose name is free. */
function aService() {
  // Holds refused requests too, as each is noted before its name is checked.
  const asked: HireInput[] = []
  const names = new Set(["Posty"])
  const answers = {
    "kivets.list": () => aKivetList([aKivet({ name: "Posty" })]),
    "threads.start": () => ({ kind: "ready" }),
    "kivets.hire": (input: HireInput) => {
      asked.push(input)
      if (names.has(input.name)) throw refusal({ reason: "name_taken" })
      names.add(input.name)
      // The name serves as the id, so `created` can be compared with names.
      return { botId: input.name }
    }
  }
  return { answers, asked }
}

/**
 * Without `exact`, "Name" would also find "Line below its name", as names otherwise match in part
 * and in any case.
 */
const blank = (name: string) => page.getByRole("textbox", { name, exact: true })
const button = (name: string) => page.getByRole("button", { name, exact: true })
const ignore = () => {}

it("is written and hired by keys alone, and outlasts its page until then", async () => {
  const { answers, asked } = aService()
  const created: string[] = []
  const open = () =>
    mount(
      <ExamplePerson answers={answers}>
        <NewChonkPage
          onCancel={ignore}
          onCreated={(botId) => created.push(botId)}
          onDescribeToOska={ignore}
        />
      </ExamplePerson>
    )
  const close = await open()
  await expect.element(blank("Name").first()).toHaveFocus()
  await button("Write it yourself").click()
  await expect.element(blank("Name")).toHaveFocus()
  // Selects the suggested name and types over it. Enter then leads on to the job.
  await userEvent.keyboard("{ControlOrMeta>}a{/ControlOrMeta}Pip{Enter}")
  await expect.element(blank("Job")).toHaveFocus()
  await userEvent.keyboard("watch our prices{Enter}")
  // In the job Enter neither moves on nor hires.
  await expect.element(blank("Job")).toHaveFocus()
  close()

  // A second mount finds the words again, so the draft doesn't live in the page.
  await open()
  await button("Write it yourself").click()
  await expect.element(blank("Job")).toHaveTextContent("watch our prices")
  await button("Line below its name").click()
  // The line is made from the job, with a capital first letter.
  await expect.element(blank("Line below its name")).toHaveTextContent("Watch our prices")
  await userEvent.keyboard("{Control>}{Enter}{/Control}")
  await expect.poll(() => created).toEqual(["Pip"])
  expect(asked).toMatchObject([
    { name: "Pip", role: "Watch our prices", assignment: "watch our prices" }
  ])
  // Once hired, the draft starts afresh.
  await expect.element(blank("Job")).toHaveTextContent("")
})

it("asks for another name where one is taken, and gives the focus back in the end", async () => {
  const { answers, asked } = aService()
  await mount(
    <ExamplePerson answers={answers}>
      <NewKivet />
      <NewChonkDialogHost onCreated={ignore} onDescribeToOska={ignore} />
    </ExamplePerson>
  )
  await button("New bot").click()
  await button("Take on Posty").click()
  await expect.element(blank("Name")).toHaveFocus()
  await expect.element(blank("Name")).toHaveAttribute("aria-invalid", "true")
  // The caret stands at the end of the name, so this makes "Posty 2". It differs from the refused
  // name, and the mark goes without another request.
  await userEvent.keyboard(" 2")
  await expect.element(blank("Name")).toHaveAttribute("aria-invalid", "false")
  await button("Take on Posty 2").click()
  await expect.element(button("New bot")).toHaveFocus()
  expect(asked.map(({ name }) => name)).toEqual(["Posty", "Posty 2"])
  // Another name has to bring another key, or the second request would pass for a repeat of the
  // first.
  expect(new Set(asked.map(({ idempotencyKey }) => idempotencyKey)).size).toBe(2)
})
