/*
 * Follows a question through a real browser: it is dismissed with Escape first, then asked again
 * and answered. The answer's promise is settled by hand, so the test can click and press Escape
 * while it is pending.
 */
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoButton } from "../button/SivoButton.tsx"
import { mount } from "../gallery/mount.tsx"
import { useSivoConfirmDialog } from "./SivoInternalConfirmDialog.tsx"

function DeleteButton({ onDelete }: { readonly onDelete: () => unknown }) {
  const { confirm } = useSivoConfirmDialog()
  const ask = () =>
    confirm({ title: "Delete 4 chats?", confirm: { label: "Delete chats", onClick: onDelete } })
  return <SivoButton onClick={ask}>Delete</SivoButton>
}

it("runs the answer once, and stays until it is done", async () => {
  const { promise, resolve } = Promise.withResolvers<void>()
  const onDelete = vi.fn(() => promise)
  await mount(<DeleteButton onDelete={onDelete} />)
  const dialog = page.getByRole("alertdialog", { name: "Delete 4 chats?" })
  // Without `exact` the name would also match "Delete chats".
  const button = page.getByRole("button", { name: "Delete", exact: true })

  await userEvent.click(button)
  // Waits until the dialog has the focus, so that the Escape after it is not pressed too early.
  await expect.element(page.getByRole("button", { name: "Cancel" })).toHaveFocus()
  await userEvent.keyboard("{Escape}")
  await expect.element(dialog).not.toBeInTheDocument()
  expect(onDelete).not.toHaveBeenCalled()

  await userEvent.click(button)
  const answer = page.getByRole("button", { name: "Delete chats" })
  await userEvent.click(answer)
  // `force` skips the check that the button can be clicked, which a busy one might not pass.
  await userEvent.click(answer, { force: true })
  await userEvent.keyboard("{Escape}")
  await expect.element(dialog).toBeVisible()
  resolve()
  await expect.element(dialog).not.toBeInTheDocument()
  await expect.element(button).toHaveFocus()
  // Two clicks on the answer, one call.
  expect(onDelete).toHaveBeenCalledOnce()
})
