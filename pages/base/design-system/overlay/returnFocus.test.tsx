/*
 * Checks in a real browser where the focus lands once overlays have closed. The small pages below
 * each put an opener in a place that makes the way back hard: in a submenu, in a dialog over
 * another dialog, or in content that is removed before the dialog has closed. The first two tests
 * go through them with mouse and keyboard as a person would, while the last one calls
 * `getReturnFocusTargets` directly on hand-written markup.
 */
import { useState, type ComponentProps } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { SivoButton } from "../button/SivoButton.tsx"
import { SivoDialog, SivoDialogContent, SivoDialogTitle } from "../dialog/SivoDialog.tsx"
import { useSivoDialog } from "../dialog/useSivoDialog.tsx"
import { mount } from "../gallery/mount.tsx"
import {
  SivoContextMenu,
  SivoContextMenuContent,
  SivoContextMenuTrigger
} from "../menu/SivoContextMenu.tsx"
import {
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuTrigger
} from "../menu/SivoDropdownMenu.tsx"
import { SivoDropdownMenuItem, SivoDropdownMenuSubTrigger } from "../menu/SivoDropdownMenuItems.tsx"
import { getReturnFocusTargets } from "./returnFocus.ts"

/**
 * The item stands two menus deep, so the way back to the button has to climb from the item to
 * "Move", and from there to the trigger of the outer menu.
 */
function NewFolderInSubmenu(itemProps: ComponentProps<typeof SivoDropdownMenuItem>) {
  return (
    <SivoDropdownMenuSub>
      <SivoDropdownMenuSubTrigger>Move</SivoDropdownMenuSubTrigger>
      <SivoDropdownMenuSubContent>
        <SivoDropdownMenuItem {...itemProps}>New folder</SivoDropdownMenuItem>
      </SivoDropdownMenuSubContent>
    </SivoDropdownMenuSub>
  )
}

function DropdownPage() {
  // The trigger props go to the menu item, so the item is the opener that the hook gets, although
  // it is gone with its menu when the dialog closes.
  const dialog = useSivoDialog()
  return (
    <>
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton>Chat</SivoButton>
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent>
          <NewFolderInSubmenu {...dialog.triggerProps} />
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
      {dialog.render(
        <SivoDialogContent hasCloseButton={false}>
          <SivoDialogTitle>New folder</SivoDialogTitle>
          <ColourDialog />
        </SivoDialogContent>
      )}
    </>
  )
}

function ContextPage() {
  // Here the dialog is opened by plain state, without trigger props, so nothing tells it which
  // element was the opener.
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <SivoContextMenu>
        <SivoContextMenuTrigger asChild>
          <SivoButton>Chat</SivoButton>
        </SivoContextMenuTrigger>
        <SivoContextMenuContent>
          <NewFolderInSubmenu onSelect={() => setIsOpen(true)} />
        </SivoContextMenuContent>
      </SivoContextMenu>
      <SivoDialog open={isOpen} onOpenChange={setIsOpen}>
        <SivoDialogContent>
          <SivoDialogTitle>New folder</SivoDialogTitle>
          {/* Has the focus before the dialog could give it. */}
          <input autoFocus aria-label="Name" />
          <ColourDialog />
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
}

/**
 * Stands inside the "New folder" dialog of both pages, so that its own dialog opens over one that
 * stays open.
 */
function ColourDialog() {
  const dialog = useSivoDialog()
  return (
    <>
      <SivoButton {...dialog.triggerProps}>Colour</SivoButton>
      {dialog.render(
        <SivoDialogContent>
          <SivoDialogTitle>Colours</SivoDialogTitle>
        </SivoDialogContent>
      )}
    </>
  )
}

it.each([
  { menu: "a dropdown menu", Page: DropdownPage, button: "left" as const },
  { menu: "a context menu", Page: ContextPage, button: "right" as const }
])("goes back through $menu and a dialog in a dialog", async ({ Page, button }) => {
  await mount(<Page />)
  const chat = page.getByRole("button", { name: "Chat" })
  await userEvent.click(chat, { button })
  await expect.element(page.getByRole("menuitem", { name: "Move" })).toBeVisible()
  // The first key moves to "Move", the only item of the outer menu, and the second opens its
  // submenu.
  await userEvent.keyboard("{ArrowDown}{ArrowRight}")
  await expect.element(page.getByRole("menuitem", { name: "New folder" })).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByRole("dialog", { name: "New folder" })).toBeVisible()
  // From here on neither the item nor "Move" can take the focus back, which leaves the button as
  // the goal.
  await expect.element(page.getByRole("menu")).not.toBeInTheDocument()

  const colour = page.getByRole("button", { name: "Colour" })
  await userEvent.click(colour)
  await expect.element(page.getByRole("dialog", { name: "Colours" })).toBeVisible()
  // Closes only the inner dialog. Its opener still stands in the outer one, so the nearest target
  // takes the focus.
  await userEvent.keyboard("{Escape}")
  await expect.element(colour).toHaveFocus()
  await userEvent.keyboard("{Escape}")
  await expect.element(chat).toHaveFocus()
  // Read after both dialogs have closed, because a style left on the body would hold for the whole
  // page.
  expect(document.body.style.pointerEvents).toBe("")
})

function DeletedPage() {
  const [isDeleted, setIsDeleted] = useState(false)
  const [isOpen, setIsOpen] = useState(false)
  // Both changes are drawn together, so the "Delete" button has already given way to the message
  // field when the dialog closes. Were the dialog closed first, the button could still take the
  // focus.
  const confirm = () => {
    setIsDeleted(true)
    setIsOpen(false)
  }
  return (
    <>
      {isDeleted ? (
        <div data-page-field>
          <input aria-label="Message" />
        </div>
      ) : (
        <SivoButton onClick={() => setIsOpen(true)}>Delete</SivoButton>
      )}
      <SivoDialog open={isOpen} onOpenChange={setIsOpen}>
        <SivoDialogContent>
          <SivoDialogTitle>Delete all of it?</SivoDialogTitle>
          <SivoButton onClick={confirm}>Yes</SivoButton>
        </SivoDialogContent>
      </SivoDialog>
    </>
  )
}

it("goes to where people write when the opener has gone with its page", async () => {
  await mount(<DeletedPage />)
  await userEvent.click(page.getByRole("button", { name: "Delete" }))
  await userEvent.click(page.getByRole("button", { name: "Yes" }))
  await expect.element(page.getByRole("textbox", { name: "Message" })).toHaveFocus()
})

it("ends where two menus name each other as their trigger", () => {
  // Each menu is labelled by the element inside the other one, so climbing from trigger to trigger
  // would go round forever if nothing stopped it.
  document.body.insertAdjacentHTML(
    "beforeend",
    `<section><div role="menu" aria-labelledby="b"><i id="a"></i></div>
     <div role="menu" aria-labelledby="a"><i id="b"></i></div></section>`
  )
  const targets = getReturnFocusTargets(document.getElementById("a")!)
  // The opener "a" comes first without its id being noted. Its menu names "b", whose menu names
  // "a", and both ids are noted as they are added. The menu of "a" then names "b" again, which is
  // known by now, and the loop ends with three targets.
  expect(targets.map((find) => find()?.id)).toEqual(["a", "b", "a"])
  document.querySelector("section")?.remove()
})
