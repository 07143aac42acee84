/*
 * Drives a row in a real page with pointer and keys, and checks which presses reach its `onClick`,
 * where the focus goes when a row is removed, and that a part refuses to stand outside a row. The
 * tests share one mock, which is cleared before each of them. Keys go to whatever has the focus,
 * so each key press depends on the click or `focus()` before it.
 */
import { useState } from "react"
import { createPortal } from "react-dom"
import { beforeEach, expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoListItem, SivoListItemContent, SivoListItemLabel } from "./SivoListItem.tsx"

const onClick = vi.fn()
beforeEach(() => onClick.mockClear())

it("is pressed by pointer, Enter and space, but not through what stands in it", async () => {
  await mount(
    <SivoListItem onClick={onClick}>
      <SivoListItemContent>
        <SivoListItemLabel>Cold room</SivoListItemLabel>
      </SivoListItemContent>
      <button type="button">More</button>
      {createPortal(<button type="button">Rename</button>, document.body)}
    </SivoListItem>
  )
  // "More" stands in the row's own element, while "Rename" is in the body and reaches the row's
  // handlers only because React passes events up through a portal.
  for (const name of ["More", "Rename"]) {
    await userEvent.click(page.getByText(name))
    await userEvent.keyboard("{Enter} ")
  }
  expect(onClick).not.toHaveBeenCalled()
  await userEvent.click(page.getByText("Cold room"))
  // The click has put the focus on the row. Enter and the space then add one press each, which
  // makes three with the click.
  await userEvent.keyboard("{Enter} ")
  expect(onClick).toHaveBeenCalledTimes(3)
  await expect.element(page.getByRole("link", { name: "Cold room", exact: true })).toHaveFocus()
})

it("leaves a key to the caller who prevents its default", async () => {
  await mount(
    <SivoListItem
      data-testid="row"
      onClick={onClick}
      onKeyDown={(event) => event.key === "Enter" && event.preventDefault()}
    />
  )
  // Without a label there is no text to click, and the keys need the row itself to have the focus.
  page.getByTestId("row").element().focus()
  await userEvent.keyboard("{Enter}")
  expect(onClick).not.toHaveBeenCalled()
  await userEvent.keyboard(" ")
  expect(onClick).toHaveBeenCalledOnce()
})

it("takes no press while it is off", async () => {
  await mount(<SivoListItem data-testid="row" isDisabled onClick={onClick} />)
  // `force` skips the wait for an enabled element, which a row with `aria-disabled` would not
  // pass.
  await userEvent.click(page.getByTestId("row"), { force: true })
  await userEvent.keyboard("{Enter}")
  expect(onClick).not.toHaveBeenCalled()
})

/** Rows that can be removed. */
function Files() {
  const [names, setNames] = useState(["a", "b", "c"])
  return names.map((name) => (
    <SivoListItem key={name} onClick={onClick}>
      <button type="button">{`Open ${name}`}</button>
      <button type="button" onClick={() => setNames(names.filter((other) => other !== name))}>
        {`Remove ${name}`}
      </button>
    </SivoListItem>
  ))
}
const remove = (name: string) => page.getByRole("button", { name: `Remove ${name}` })

// Removing "b" leads to "c", the next row. Then nothing follows "c", so the focus goes back to
// "a", each time to the same button of that row.
it("gives the focus to the next row when it is removed, or else to the one before", async () => {
  await mount(<Files />)
  remove("b").element().focus()
  await userEvent.keyboard("{Enter}")
  await expect.element(remove("c")).toHaveFocus()
  await userEvent.keyboard("{Enter}")
  await expect.element(remove("a")).toHaveFocus()
})

it("has no place for its content outside", async () => {
  await expect(mount(<SivoListItemContent />)).rejects.toThrow(
    "ListItemContent must be used within ListItem"
  )
})
