/*
 * Drives the list as a user would and checks what reaches `onChange`, what stays in the field and
 * where the focus goes. `mountList` supplies an owner that holds the items and returns the spy, so
 * each case chooses how saving behaves: at once, later or with a failure. The cases cover single
 * edits, adding and removing, refusal, overlapping saves and another attempt after a failed one.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoEditableTextList } from "./SivoEditableTextList.tsx"

const field = page.getByRole("textbox")
const edit = (text: string) => page.getByRole("button", { name: `Edit “${text}”` })

/** The list of an owner who keeps what `save` lets pass, at once or later. */
async function mountList(save: (next: readonly string[]) => unknown = () => {}) {
  // Wraps `save` in a spy, which still returns its promise or throws its error.
  const onChange = vi.fn(save)
  function Owner() {
    const [items, setItems] = useState<readonly string[]>(["Rotor", "Blade"])
    return (
      <>
        <SivoEditableTextList
          items={items}
          onChange={(next) => {
            const saving = onChange(next)
            // Without a promise the new items are taken at once.
            if (!(saving instanceof Promise)) return setItems(next)
            // The list gets a promise to wait for. If `saving` rejects, `setItems` is never
            // reached and the old items stay.
            return (async () => {
              await saving
              setItems(next)
            })()
          }}
          accepts={(text, others) => !others.includes(text)}
          refusal="It is there already"
          addLabel="Add"
        />
        <button type="button">Elsewhere</button>
      </>
    )
  }
  await mount(<Owner />)
  return onChange
}

it.each([
  { when: "Enter saves", text: "Tower", end: "{Enter}", saved: ["Tower", "Blade"] },
  { when: "leaving the field saves", text: "Tower", end: "leave", saved: ["Tower", "Blade"] },
  { when: "spaces around the text change nothing", text: "  Rotor ", end: "{Enter}" },
  { when: "a refused text goes when its field is left", text: "Blade", end: "leave" },
  { when: "an empty one too", text: " ", end: "leave" },
  { when: "Escape saves nothing", text: "Tower", end: "{Escape}" }
])("$when", async ({ text, end, saved }) => {
  const onChange = await mountList()
  await userEvent.click(edit("Rotor"))
  await userEvent.fill(field, text)
  if (end === "leave") await userEvent.click(page.getByText("Elsewhere"))
  else await userEvent.keyboard(end)
  await expect.element(field).not.toBeInTheDocument()
  // Cases without `saved` must not call `onChange` at all: "  Rotor " trims to the old text, so
  // the field just closes.
  expect(onChange.mock.calls).toEqual(saved ? [[saved]] : [])
  const row = edit(saved?.[0] ?? "Rotor")
  await expect.element(row).toBeVisible()
  // After a key the focus was still in the form, so it returns to the row's button. After a press
  // on "Elsewhere" it must stay there.
  if (end !== "leave") await expect.element(row).toHaveFocus()
})

it("adds one text after the other, and removes one", async () => {
  const onChange = await mountList()
  await userEvent.click(page.getByRole("button", { name: "Add" }))
  await userEvent.fill(field, "Tower")
  // The first Enter saves and brings the focus back to "Add"; the second presses that button and
  // opens the field again.
  await userEvent.keyboard("{Enter}{Enter}")
  await userEvent.fill(field, "Hub")
  await userEvent.keyboard("{Enter}")
  await userEvent.click(page.getByRole("button", { name: "Remove “Rotor”" }))
  expect(onChange).toHaveBeenLastCalledWith(["Blade", "Tower", "Hub"])
})

it("keeps the field open when its buttons get the focus, and refuses what stands there", async () => {
  const onChange = await mountList()
  await userEvent.click(edit("Rotor"))
  await userEvent.fill(field, "Tower")
  // The focus moves to a button within the same form, which does not count as leaving, so nothing
  // is saved yet.
  await userEvent.tab()
  await expect.element(page.getByRole("button", { name: "Save" })).toHaveFocus()
  await userEvent.fill(field, "Blade")
  await userEvent.keyboard("{Enter}")
  await expect.element(field).toHaveValue("Blade")
  await expect.element(field).toHaveAccessibleDescription("It is there already")
  expect(onChange).not.toHaveBeenCalled()
})

it("saves once at a time, and keeps what others type meanwhile", async () => {
  const saving = Promise.withResolvers<void>()
  const onChange = await mountList(() => saving.promise)
  await userEvent.click(edit("Rotor"))
  await userEvent.fill(field, "Tower")
  // The second Enter repeats a text that is already being saved, and is dropped.
  await userEvent.keyboard("{Enter}{Enter}")
  await userEvent.click(edit("Blade"))
  // The first field remains open during its save, so two fields are on the page.
  const second = field.last()
  await userEvent.fill(second, "Wing")
  await userEvent.keyboard("{Enter}")
  // "Wing" is not sent while "Tower" is being saved, but its draft stays in the field.
  expect(onChange).toHaveBeenCalledTimes(1)
  saving.resolve()
  await expect.element(edit("Tower")).toBeVisible()
  // The first row closes without claiming the focus, because somebody is now typing in another.
  await expect.element(second).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(edit("Wing")).toBeVisible()
  // The second save builds on the items that the first one left, so "Tower" is not lost.
  expect(onChange).toHaveBeenLastCalledWith(["Tower", "Wing"])
})

it.each([
  { when: "fails", fail: () => Promise.reject(new Error("offline")) },
  {
    when: "throws",
    // Throws before there is a promise, whereas the other case rejects afterwards.
    fail: () => {
      throw new Error("full")
    }
  }
])("keeps the text when its save $when, for another attempt", async ({ fail }) => {
  const onChange = await mountList(fail)
  await userEvent.click(edit("Rotor"))
  await userEvent.fill(field, "Tower")
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("button", { name: "Save" })).not.toHaveAttribute("aria-busy")
  await expect.element(field).toHaveValue("Tower")
  // The same text goes out again because a failure clears the remembered draft; otherwise this
  // Enter would count as a repeat.
  await userEvent.keyboard("{Enter}")
  expect(onChange).toHaveBeenCalledTimes(2)
})
