/*
 * Mounts real dialogs in a browser and checks how they treat the keyboard, toasts and presses
 * outside. The cases share no state: each mounts its own dialog with `defaultOpen`, acts through
 * `userEvent`, then reads the page. Together they fix what closes a dialog and what must leave it
 * alone.
 */
import { createRef } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoInternalToaster } from "../toast/SivoInternalToaster.tsx"
import { toast } from "../toast/toast.tsx"
import { SivoDialog, SivoDialogContent, SivoDialogTitle } from "./SivoDialog.tsx"

it("opens with the caret behind the text of its first field", async () => {
  const name = createRef<HTMLInputElement>()
  await mount(
    <SivoDialog defaultOpen>
      <SivoDialogContent>
        <SivoDialogTitle>Rename</SivoDialogTitle>
        <input ref={name} aria-label="Name" defaultValue="Plan" />
      </SivoDialogContent>
    </SivoDialog>
  )
  // Tells three caret positions apart: behind the text gives "Plans", before it "sPlan", and with
  // the text selected just "s".
  await userEvent.keyboard("s")
  expect(name.current?.value).toBe("Plans")
})

it("leaves toasts within reach, and stays open when one is pressed", async () => {
  await mount(
    <>
      <SivoInternalToaster />
      <SivoDialog defaultOpen>
        <SivoDialogContent>
          <SivoDialogTitle>Settings</SivoDialogTitle>
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
  const undo = vi.fn()
  toast({ title: "Deleted", actions: [{ children: "Undo", onClick: undo }] })
  await userEvent.click(page.getByRole("button", { name: "Undo" }))
  expect(undo).toHaveBeenCalledOnce()
  // The toaster is mounted beside the dialog, so a press on "Undo" is also a press outside the
  // dialog.
  expect(page.getByRole("dialog").element().dataset["state"]).toBe("open")
})

it("keeps a form that somebody has written in when its surroundings are pressed", async () => {
  await mount(
    <SivoDialog defaultOpen>
      <SivoDialogContent>
        <SivoDialogTitle>New memory</SivoDialogTitle>
        <form>
          <textarea aria-label="Memory" />
        </form>
      </SivoDialogContent>
    </SivoDialog>
  )
  await userEvent.fill(page.getByRole("textbox"), "I like tea")
  // A point near the corner of the window, away from the centred dialog. `force` skips the check
  // that the body itself would receive the click.
  await userEvent.click(document.body, { position: { x: 5, y: 5 }, force: true })
  await expect.element(page.getByRole("textbox")).toHaveValue("I like tea")
  // Escape still closes the dialog, even with text in the form.
  await userEvent.keyboard("{Escape}")
  await expect.element(page.getByRole("dialog")).not.toBeInTheDocument()
})
