/*
 * Mounts the form in a browser and works it as a user would, with keys and clicks, then checks
 * what is shown, what is kept as a draft and what reaches `onSubmit`. `Form` supplies defaults,
 * and each test replaces only the props it is about. Fields are found by their visible labels, and
 * faults are read from the accessible description, so the tests also hold the form to being usable
 * without sight of it.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import type { JsonSchema } from "#shared/helpers/json-schema/index.ts"
import { mount } from "../../../base/design-system/gallery/mount.tsx"
import { delivery } from "./examples/schemas.ts"
import type { FormDraft, FormEntries } from "./form/useKeptEntries.ts"
import { UniversalInputForm, type UniversalInputFormProps } from "./UniversalInputForm.tsx"

/**
 * Left untouched, this has three faults: `name`, `size` and the nested `email` are required.
 * `guests` and `withLunch` may stay empty.
 */
const visit: JsonSchema = {
  type: "object",
  required: ["name", "contact", "size"],
  properties: {
    name: { type: "string", minLength: 3 },
    guests: { type: "integer", maximum: 80 },
    size: { enum: ["small", "large"] },
    withLunch: { type: "boolean" },
    contact: {
      type: "object",
      required: ["email"],
      properties: {
        email: { type: "string", format: "email" }
      }
    }
  }
}

/**
 * `props` comes last, so a test's own schema, actions or handler win over these.
 */
function Form(props: Partial<UniversalInputFormProps>) {
  return (
    <UniversalInputForm
      schema={visit}
      isReadOnly={false}
      actions={[{ label: "Start" }]}
      onSubmit={async () => {}}
      {...props}
    />
  )
}

/**
 * No schema here has titles, so labels come from the property names: `withLunch` is found as "With
 * lunch".
 */
const field = (name: string) => page.getByLabelText(name)

it("has everything but passwords again after it was left, until it is sent", async () => {
  let kept: FormEntries | null = null
  // Keeps the entries in a variable of the test, so that they outlast the first form and can be
  // looked at directly.
  const draft: FormDraft = {
    readDraft: () => kept,
    saveDraft: (entries) => void (kept = entries),
    dropDraft: () => void (kept = null)
  }
  // Both mounts share this schema and the draft; only the component in between is gone.
  const schema = {
    type: "object",
    properties: {
      name: { type: "string", default: "Ines" },
      withLunch: { type: "boolean" },
      code: { type: "string", format: "password" }
    }
  }
  const onSubmit = vi.fn(async () => {})
  const leave = await mount(<Form {...{ schema, draft, onSubmit }} />)
  // Emptying a field that has a default is the hard case: the second form must show the kept empty
  // text and not "Ines" again.
  await userEvent.fill(field("Name"), "")
  await userEvent.click(field("With lunch"))
  await userEvent.fill(field("Code"), "salt and rind")
  // The password must be missing from the draft already while the user is typing, not only after
  // leaving.
  expect(JSON.stringify(kept)).not.toContain("rind")
  leave()

  await mount(<Form {...{ schema, draft, onSubmit }} />)
  await expect.element(field("Name")).toHaveValue("")
  await expect.element(field("With lunch")).toBeChecked()
  await expect.element(field("Code")).toHaveValue("")
  await userEvent.fill(field("Code"), "salt")
  await userEvent.keyboard("{Enter}")
  // The draft is dropped only after `onSubmit` has resolved, hence the polling. Once it is null,
  // the call has been made.
  await expect.poll(() => kept).toBeNull()
  // The emptied name is left out of the value, neither sent as "" nor filled from its default.
  expect(onSubmit).toHaveBeenCalledWith({ withLunch: true, code: "salt" })
})

it("is filled in with the keyboard, says what is wrong, and keeps everything that got lost", async () => {
  const sent: unknown[] = []
  const onSubmit = vi.fn(async (value: unknown) => {
    // `push` returns the new length, so the first call is recorded and then fails, and the second
    // gets through.
    if (sent.push(value) === 1) throw new Error("offline")
  })
  await mount(<Form autoFocus onSubmit={onSubmit} />)
  await expect.element(field("Name")).toHaveFocus()
  // Two characters are one short of `minLength`. Enter shows all three faults at once, and the
  // focus is on the first of them.
  await userEvent.keyboard("ab{Enter}")
  await expect.element(field("Name")).toHaveAccessibleDescription("Write at least 3 characters.")
  await expect.element(field("Email")).toHaveAccessibleDescription("Fill this in.")
  await expect.element(field("Size")).toHaveAccessibleDescription("Fill this in.")
  await expect.element(field("Name")).toHaveFocus()

  // Adds the third character, types into Guests, and opens the list of sizes with Enter. The focus
  // then moves through the options and returns to the field after the choice.
  await userEvent.keyboard("c{Tab}1e{Tab}{Enter}")
  await expect.element(page.getByRole("option", { name: "small" })).toHaveFocus()
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(page.getByRole("option", { name: "large" })).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(field("Size")).toHaveFocus()
  // Tab reaches the checkbox, the space ticks it, and the next Tab reaches Email, where Enter
  // sends.
  await userEvent.keyboard("{Tab} {Tab}ines@dairy.example{Enter}")
  // "1e" is no number yet: it must not be left out without a word.
  await expect
    .element(field("Guests"))
    .toHaveAccessibleDescription("Fill this in to the end, or leave it empty.")
  expect(onSubmit).not.toHaveBeenCalled()

  await userEvent.fill(field("Guests"), "12")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText("This did not get through.", { exact: false })).toBeVisible()
  // Sends again without touching a field, so the second value can equal the first only if nothing
  // was lost.
  await userEvent.keyboard("{Enter}")
  await expect.poll(() => sent.length).toBe(2)
  const value = {
    name: "abc",
    guests: 12,
    size: "large",
    withLunch: true,
    contact: { email: "ines@dairy.example" }
  }
  expect(sent).toEqual([value, value])
})

/**
 * Switches `Step` between the form and the answered view.
 */
const turn = () => userEvent.click(page.getByRole("button", { name: "Turn" }))

it("has its entries again when an answer is taken back", async () => {
  // Stays open until the test rejects it, so that the answer can be shown while it is still on its
  // way.
  const lost = Promise.withResolvers<void>()
  const schema = { properties: { name: { type: "string" } } }
  const props = { schema, onSubmit: () => lost.promise }
  function Step() {
    const [isAnswered, setAnswered] = useState(false)
    // The answer arrives as `defaultValue` in the same step that makes the form read only, and
    // leaves with it again.
    return (
      <>
        <Form {...props} isReadOnly={isAnswered} defaultValue={isAnswered && { name: "Ines" }} />
        <button type="button" onClick={() => setAnswered(!isAnswered)}>
          Turn
        </button>
      </>
    )
  }
  await mount(<Step />)
  await userEvent.type(field("Name"), "Ines{Enter}")
  await turn()
  await expect.element(page.getByRole("definition")).toHaveTextContent("Ines")
  // Fails while the form is hidden. The form stays mounted during that time, which is why its
  // entries are there after the next turn.
  lost.reject(new Error("offline"))
  await turn()
  await expect.element(field("Name")).toHaveValue("Ines")
})

it("lets a pattern that never ends stop nobody", async () => {
  const onSubmit = vi.fn(async () => {})
  // The nested repetition can split a row of a's in about twice as many ways with each further
  // letter. With 40 of them and a "!" that rules out a match, a backtracking check does not end in
  // useful time.
  const schema = { properties: { name: { type: "string", pattern: "^(a+)+$" } } }
  await mount(<Form schema={schema} onSubmit={onSubmit} />)
  await userEvent.type(field("Name"), `${"a".repeat(40)}!{Enter}`)
  // The text does not fit the pattern, yet it is sent: a check that does not finish must not hold
  // the user back.
  await expect.poll(() => onSubmit.mock.calls.length).toBe(1)
  // The next check has a worker again.
  await userEvent.fill(field("Name"), "b")
  // "b" is refused quickly, so the pattern still counts whenever its check comes to an end.
  await userEvent.keyboard("{Enter}")
  await expect
    .element(field("Name"))
    .toHaveAccessibleDescription("This does not have the form that is asked for.")
  expect(onSubmit).toHaveBeenCalledTimes(1)
})

it("takes JSON where fields are not enough, and names each fault with its place", async () => {
  const onSubmit = vi.fn(async () => {})
  await mount(
    <Form schema={delivery} defaultValue={{ id: 7 }} hiddenFields={["$.id"]} onSubmit={onSubmit} />
  )
  const json = field("What the assistant needs, as JSON")
  const send = async (text: string) => {
    // `fill` takes the text as it is, whereas `type` and `keyboard` would read "{" as the start of
    // a key name.
    await userEvent.fill(json, text)
    await userEvent.click(page.getByRole("button", { name: "Start" }))
  }
  await send("{")
  await expect.element(json).toHaveAccessibleDescription(/^This is no JSON yet/)
  await send('{"cheese": 3, "shop": 1}')
  await expect.element(json).toHaveAccessibleDescription("cheese: Write a text here.")
  await send('{"shop": 1}')
  // The hidden `id` goes along although the JSON that was written lacks it. Just one call also
  // proves that the two faulty texts were not sent.
  await expect.poll(() => onSubmit.mock.calls).toEqual([[{ id: 7, shop: 1 }]])
})

it.each([
  { format: "email", isKept: true },
  { format: "password", isKept: false }
])("keeps JSON that may hold a text of the format $format: $isKept", async ({ format, isKept }) => {
  const saveDraft = vi.fn()
  const draft: FormDraft = { readDraft: () => null, saveDraft, dropDraft() {} }
  // The choice between a text and a number brings up the JSON field, where a password could stand
  // anywhere in the text. The row with "email" proves that such a text is otherwise kept, even
  // when it is not valid.
  const either = { oneOf: [{ type: "string", format }, { type: "number" }] }
  await mount(<Form schema={{ type: "object", properties: { either } }} draft={draft} />)
  await userEvent.fill(field("What the assistant needs, as JSON"), '{"either": "salt"}')
  expect(saveDraft.mock.calls.length > 0).toBe(isKept)
})

it("answers with the button that was pressed, and not with Enter", async () => {
  const onSubmit = vi.fn(async () => {})
  // With two actions, Enter cannot tell which is meant. The value of the pressed one is merged
  // into what was entered.
  const actions = [
    { label: "Accept", value: { confirmation: "allow" } },
    { label: "Decline", value: { confirmation: "deny" } }
  ]
  const schema = { properties: { reason: { type: "string" } } }
  await mount(<Form schema={schema} actions={actions} onSubmit={onSubmit} />)
  await userEvent.type(field("Reason"), "Too late{Enter}")
  await userEvent.click(page.getByRole("button", { name: "Decline" }))
  // One call in all: the Enter typed after "Too late" has sent nothing.
  await expect
    .poll(() => onSubmit.mock.calls)
    .toEqual([[{ reason: "Too late", confirmation: "deny" }]])
})

it("says so when its schema is broken", async () => {
  // "(" opens a group that is never closed, so it is no regular expression. No entry could put
  // that right, and the message has to speak of the form instead of the field.
  await mount(<Form schema={{ properties: { name: { type: "string", pattern: "(" } } }} />)
  await userEvent.type(field("Name"), "a{Enter}")
  await expect.element(page.getByText("This form is broken", { exact: false })).toBeVisible()
})
