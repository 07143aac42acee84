/*
 * Drives the combobox in a browser by keyboard and pointer and reads the result from the trigger.
 * `One` and `Several` hold the value in state and print the raw ids there, so a wrong selection
 * shows as wrong text. Both use the same items and the same `onSelect` mock.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { SivoCombobox, SivoComboboxContent, SivoComboboxTrigger } from "./SivoCombobox.tsx"
import { SivoComboboxItem } from "./SivoComboboxItems.tsx"

/**
 * The first test compares the whole list of calls, so a test that picks items ahead of it should
 * clear the mock.
 */
const onSelect = vi.fn()
const folders = { f1: "Storage", f2: "Investment", f3: "Labels" }
/**
 * The names stand inside markup and no `keywords` are given, so the search works only if the item
 * reads its text out of the children.
 */
const items = Object.entries(folders).map(([id, name]) => (
  <SivoComboboxItem key={id} value={id} onSelect={onSelect}>
    <b>{name}</b>
  </SivoComboboxItem>
))

function One({ isSearchLoading }: { readonly isSearchLoading?: boolean }) {
  const [value, setValue] = useState("f1")
  // "none" makes a cleared value visible, since the trigger would otherwise be empty.
  return (
    <SivoCombobox value={value} onValueChange={setValue} isSearchLoading={isSearchLoading}>
      <SivoComboboxTrigger aria-label="Folder">{value || "none"}</SivoComboboxTrigger>
      <SivoComboboxContent>{items}</SivoComboboxContent>
    </SivoCombobox>
  )
}

function Several() {
  const [value, setValue] = useState<readonly string[]>(["f1", "f2"])
  return (
    <SivoCombobox multiple value={value} onValueChange={setValue}>
      <SivoComboboxTrigger aria-label="Folders">{value.join(" ")}</SivoComboboxTrigger>
      <SivoComboboxContent>{items}</SivoComboboxContent>
    </SivoCombobox>
  )
}

it("finds, chooses and takes back one value by keyboard alone", async () => {
  await mount(<One />)
  const trigger = page.getByRole("combobox", { name: "Folder" })
  trigger.element().focus()
  await userEvent.keyboard("{ArrowDown}")
  await expect.element(page.getByPlaceholder("Search")).toHaveFocus()
  // People find items by what they read, not by the ids that all begin with "f".
  await userEvent.keyboard("inv")
  // Only one name matches "inv", so the query for the role finds a single option.
  await expect.element(page.getByRole("option")).toHaveTextContent("Investment")
  await userEvent.keyboard("{Enter}")
  await expect.element(trigger).toHaveTextContent("f2")
  // The next Enter relies on this: it reopens the list only if the trigger has the focus again.
  await expect.element(trigger).toHaveFocus()
  expect(onSelect.mock.calls).toEqual([["f2"]])

  // It opens at what is chosen, and choosing that once more clears it.
  await userEvent.keyboard("{Enter}")
  await expect.element(page.getByPlaceholder("Search")).toHaveFocus()
  // "f2" is highlighted from the start, `selectItem` finds it chosen and sets the empty text, and
  // the trigger falls back to "none".
  await userEvent.keyboard("{Enter}")
  await expect.element(trigger).toHaveTextContent("none")
})

it("collects several values and stays open", async () => {
  await mount(<Several />)
  const trigger = page.getByRole("combobox", { name: "Folders" })
  await userEvent.click(trigger)
  await userEvent.click(page.getByRole("option", { name: "Labels" }))
  await expect.element(trigger).toHaveTextContent("f1 f2 f3")
  // The list was not reopened in between. Picking "f1" again filters it out and leaves the others
  // in their order.
  await userEvent.click(page.getByRole("option", { name: "Storage" }))
  await expect.element(trigger).toHaveTextContent("f2 f3")
})

it("takes no choice while another search is loading", async () => {
  // Calls from earlier tests would make the last check fail.
  onSelect.mockClear()
  await mount(<One isSearchLoading />)
  const trigger = page.getByRole("combobox", { name: "Folder" })
  await userEvent.click(trigger)
  await userEvent.click(page.getByRole("option", { name: "Labels" }))
  await expect.element(trigger).toHaveTextContent("f1")
  expect(onSelect).not.toHaveBeenCalled()
})
