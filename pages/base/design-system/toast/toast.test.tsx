/*
 * Tries toasts in a real browser, from the call of `toast` to what stands on the page. The toaster
 * loads late and toasts take time to leave, so most checks wait and retry. The names and the
 * platform's list live outside the components and outlast a single test, which is why toasts of
 * endless duration are dismissed within the test that shows them.
 */
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoDialog, SivoDialogContent, SivoDialogTitle } from "../dialog/SivoDialog.tsx"
import { mount } from "../gallery/mount.tsx"
import { SivoInternalToaster } from "./SivoInternalToaster.tsx"
import { toast } from "./toast.tsx"

it("shows a toast until it is dismissed by its name or its button", async () => {
  await mount(<SivoInternalToaster />)
  toast.loading("Exporting", { id: "export", duration: Infinity })
  await expect.element(page.getByText("Exporting")).toBeVisible()
  toast.dismiss("export")
  await expect.element(page.getByText("Exporting")).not.toBeInTheDocument()

  // No option makes this one dismissible. It has a close button because it has an action.
  toast.success({ title: "Moved", actions: [{ children: "Undo" }] })
  await expect.element(page.getByRole("button", { name: "Undo" })).toBeVisible()
  await userEvent.click(page.getByRole("button", { name: "Close" }))
  await expect.element(page.getByText("Moved")).not.toBeInTheDocument()
})

// The first "save" gets an id of its own, and dismissing it deletes the entry for that name. So
// the later toast gets a fresh id, and the removal of the old one cannot take it along.
it("keeps a toast that comes while the last one of its name leaves", async () => {
  await mount(<SivoInternalToaster />)
  const save = { id: "save", duration: Infinity }
  toast("Not saved", save)
  toast("Loading", { id: "load", duration: Infinity })
  await expect.element(page.getByText("Loading")).toBeVisible()
  toast.dismiss("save")
  toast.dismiss("load")
  // The dismissal reaches the platform through a promise and then has to be drawn. Two frames let
  // the leaving begin, so that the next toast comes in the middle of it.
  await new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(resolve)))
  toast("Still not saved", save)
  // By then both have left.
  await expect.element(page.getByText("Loading")).not.toBeInTheDocument()
  // Read at once and without retrying. "Loading" was dismissed together with the first "save" and
  // serves as the clock for its departure.
  expect(page.getByText("Still not saved").query()).not.toBeNull()
  toast.dismiss("save")
  await expect.element(page.getByText("Still not saved")).not.toBeInTheDocument()
})

// The cast gets a number past the types. The error comes from `toastProps`, before a name is
// stored or the platform is awaited, so no toaster is needed here.
it("refuses content that it cannot show", () => {
  expect(() => toast(404 as unknown as string)).toThrow("A toast takes a text or a record")
})

const topOf = (title: string): number => page.getByText(title).element().getBoundingClientRect().top

/**
 * Folded toasts lie nearly on top of each other, spread ones below each other. The test takes more
 * than 60 pixels between the tops of the first and third as spread, and less than 40 as folded.
 */
const getHeight = (): number => topOf("Third") - topOf("First")

it("makes room for what opens while the pointer is among the toasts", async () => {
  await mount(
    <>
      <SivoInternalToaster />
      <button type="button">In the dialog</button>
    </>
  )
  for (const title of ["First", "Second", "Third"]) toast(title, { duration: Infinity })
  await expect.element(page.getByText("Third")).toBeVisible()
  await userEvent.hover(page.getByText("Third"))
  await expect.poll(getHeight).toBeGreaterThan(60)
  // Focused by script, so the pointer stays among the toasts. A click would move it away, and the
  // folding would no longer prove that the focus caused it.
  page.getByRole("button", { name: "In the dialog" }).element().focus()
  await expect.poll(getHeight).toBeLessThan(40)
  toast.dismiss()
})

/** Of a window that is 1200 pixels wide. */
const isAtEnd = (): boolean => page.getByText("Saved").element().getBoundingClientRect().left > 600

it("leaves its side to the buttons of a dialog for as long as one is open", async () => {
  await page.viewport(1200, 800)
  await mount(
    <>
      <SivoInternalToaster />
      <SivoDialog defaultOpen>
        <SivoDialogContent>
          <SivoDialogTitle>Prices</SivoDialogTitle>
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
  toast("Saved", { duration: Infinity })
  // The same toast stands through both checks. Only the dialog goes, by Escape, and the toast has
  // to change sides without being shown again.
  await expect.poll(isAtEnd).toBe(false)
  await userEvent.keyboard("{Escape}")
  await expect.poll(isAtEnd).toBe(true)
  toast.dismiss()
})

it("lets the Tab key past", async () => {
  await mount(
    <>
      <button type="button">First</button>
      <button type="button">Last</button>
      <SivoInternalToaster />
    </>
  )
  toast("Saved", { duration: Infinity })
  await expect.element(page.getByText("Saved")).toBeVisible()
  const first = page.getByRole("button", { name: "First" })
  page.getByRole("button", { name: "Last" }).element().focus()
  // Each try presses Tab once more, so the test does not depend on how many stops lie within the
  // toasts. It fails if the focus keeps returning to them instead of reaching the first button.
  await expect
    .poll(async () => {
      await userEvent.keyboard("{Tab}")
      return document.activeElement === first.element()
    })
    .toBe(true)
  toast.dismiss()
})

it("leads the focus back by Escape, and from a button that takes the toast along", async () => {
  await mount(
    <>
      <button type="button">Before</button>
      <SivoInternalToaster />
    </>
  )
  // The action dismisses the toast by name, since a pressed action does not close it by itself.
  const actions = [{ onClick: () => toast.dismiss("saved"), children: "Undo" }]
  toast({ title: "Saved", actions }, { id: "saved", duration: Infinity })
  await expect.element(page.getByText("Saved")).toBeVisible()
  const before = page.getByRole("button", { name: "Before" })
  before.element().focus()
  // Alt+T is the platform's default shortcut for moving the focus to the toasts. It remembers
  // where the focus came from.
  await userEvent.keyboard("{Alt>}t{/Alt}")
  await expect.element(before).not.toHaveFocus()
  await userEvent.keyboard("{Escape}")
  await expect.element(before).toHaveFocus()
  // Enter on a focused button counts as a click, so this goes through `leaveByButton`. The
  // dismissal waits for a promise, so the button has lost the focus before its toast is removed.
  page.getByRole("button", { name: "Undo" }).element().focus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByText("Saved")).not.toBeInTheDocument()
  await expect.element(before).toHaveFocus()
})
