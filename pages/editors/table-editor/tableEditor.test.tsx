/*
 * Runs the editor in a browser and checks two things side by side: the text the owner holds and
 * the rows on screen. The helper mounts a small owner that feeds changes back as the new text, so
 * a test can read the file's text or write to it from outside. The tests go through typing, undo,
 * leaving a field, choosing rows, the column menu and the clipboard.
 */
import { useState } from "react"
import { expect, it } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../../base/design-system/gallery/mount.tsx"
import { TableFileEditor } from "./TableFileEditor.tsx"

/**
 * Row numbers are th elements and so are left out; what remains is the shown order, not that of
 * the file.
 */
const rows = () =>
  Array.from(document.querySelectorAll("tbody tr"), (row) =>
    Array.from(row.querySelectorAll("td"), (cell) => cell.textContent).join()
  )

/** An editor whose owner keeps what it says, as a file's draft does. */
async function openTable(text: string, path = "teas.csv") {
  const file = { text, write: (_text: string) => {} }
  function Owner() {
    const [content, setContent] = useState(text)
    // Refreshed at each render, so tests see the owner's latest text, and a write goes through its
    // state like a change from outside.
    file.text = content
    file.write = setContent
    return (
      <div className="h-80 w-200">
        <TableFileEditor
          path={path}
          text={content}
          labels={{ editor: path }}
          onChange={setContent}
        />
        <input aria-label="Elsewhere" />
      </div>
    )
  }
  await mount(<Owner />)
  return { file, cell: (name: string) => page.getByRole("gridcell", { name, exact: true }) }
}

const teas = "Name,Price\nAssam,8\nSencha,12\nDarjeeling,9\n"

it("writes each letter into the file, and sorts again only when the cell is done", async () => {
  const { file, cell } = await openTable(teas)
  await userEvent.click(page.getByText("Price"))
  // As texts, 12 would stand before 8 and 9.
  expect(rows()).toEqual(["Assam,8", "Darjeeling,9", "Sencha,12"])
  await userEvent.click(cell("8"))
  await userEvent.keyboard("3")
  expect(file.text).toBe(teas.replace("8", "3"))
  await userEvent.keyboard("0")
  expect(file.text).toBe(teas.replace("8", "30"))
  expect(rows()[0]).toMatch("Assam")
  await userEvent.keyboard("{Enter}")
  expect(rows()).toEqual(["Darjeeling,9", "Sencha,12", "Assam,30"])
  // Two letters were typed, but one undo takes back the whole edit.
  await userEvent.keyboard("{Control>}z{/Control}")
  expect(file.text).toBe(teas)
})

it("takes back what Escape leaves, and goes on by keyboard alone", async () => {
  const { file, cell } = await openTable(teas)
  await userEvent.dblClick(cell("Assam"))
  await userEvent.keyboard(" x{Escape}")
  expect(file.text).toBe(teas)
  // Down to Sencha, F2 opens it with its text kept, Tab goes on to the price, where 13 replaces
  // 12, and Enter steps down to Darjeeling's 9, which Delete clears.
  await userEvent.keyboard("{ArrowDown}{F2}!{Tab}13{Enter}{Delete}")
  expect(file.text).toBe("Name,Price\nAssam,8\nSencha!,13\nDarjeeling,\n")
  await userEvent.click(page.getByRole("button", { name: "Add row" }))
  await userEvent.keyboard("Oolong{Enter}")
  expect(file.text).toBe("Name,Price\nAssam,8\nSencha!,13\nDarjeeling,\nOolong,\n")
})

it("lets somebody go on elsewhere out of an open cell", async () => {
  const { file, cell } = await openTable(teas)
  await userEvent.dblClick(cell("Assam"))
  await userEvent.keyboard("!")
  const elsewhere = page.getByRole("textbox", { name: "Elsewhere" })
  await userEvent.click(elsewhere)
  await userEvent.keyboard("Milk")
  // The letters would miss the input if closing the field pulled the focus back to the grid.
  await expect.element(elsewhere).toHaveValue("Milk")
  expect(file.text).toBe(teas.replace("Assam", "Assam!"))
})

it("deletes the rows that were chosen, and never those that have come in their place", async () => {
  const { file } = await openTable(teas)
  await userEvent.click(page.getByRole("rowheader", { name: "1" }))
  await userEvent.click(page.getByRole("rowheader", { name: "2" }), { modifiers: ["Shift"] })
  file.write(teas.replace("Assam", "Matcha"))
  await expect.poll(rows).toContain("Matcha,8")
  // A change from outside drops the choice, so no button offers to delete rows.
  await expect.element(page.getByRole("button", { name: /^Delete/ })).not.toBeInTheDocument()
  await userEvent.click(page.getByRole("rowheader", { name: "3" }))
  await userEvent.click(page.getByRole("button", { name: "Delete row" }))
  expect(file.text).toBe("Name,Price\nMatcha,8\nSencha,12\n")
  await userEvent.keyboard("{Control>}z{/Control}")
  expect(file.text).toBe(teas.replace("Assam", "Matcha"))
})

async function choose(item: string): Promise<void> {
  // The quotes close right after Price, so this no longer finds the column once it is renamed.
  await userEvent.click(page.getByRole("button", { name: /sort “Price”/ }))
  await userEvent.click(page.getByRole("menuitem", { name: item }))
}

it("filters, renames and adds columns by the menu of a column", async () => {
  const { file } = await openTable("| Name | Price |\n|:--|--:|\n| Tea | 8 |\n| Milk | 2 |", "a.md")
  await choose("Filter")
  await userEvent.keyboard("8")
  await expect.poll(rows).toEqual(["Tea,8"])
  await choose("Rename")
  await userEvent.keyboard(" €{Enter}")
  await userEvent.click(page.getByRole("button", { name: /sort “Price €”/ }))
  await userEvent.click(page.getByRole("menuitem", { name: "Add column" }))
  // Milk, which the filter hid, gets the new cell too, and the ruler's old cells stay as written.
  await expect
    .poll(() => file.text)
    .toBe("| Name | Price € |  |\n|:--|--:| --- |\n| Tea | 8 |  |\n| Milk | 2 |  |")
})

it("exchanges rows and blocks of cells with spreadsheets, each paste one step", async () => {
  const { file, cell } = await openTable(teas)
  await userEvent.click(page.getByText("Price"))
  await userEvent.click(page.getByRole("rowheader", { name: "1" }))
  await userEvent.click(page.getByRole("rowheader", { name: "3" }))
  // The clipboard of the system is that of all tests.
  const clipboardData = new DataTransfer()
  const use = (type: "copy" | "paste") =>
    document.activeElement!.dispatchEvent(
      new ClipboardEvent(type, { clipboardData, bubbles: true, cancelable: true })
    )
  use("copy")
  expect(clipboardData.getData("text/plain")).toBe("Assam\t8\nDarjeeling\t9")
  await userEvent.click(cell("9"))
  use("paste")
  // Pasted along the sorted order: Darjeeling at place 2 takes the first line and Sencha below it
  // the second, though Sencha comes first in the file. The third column is new, and Assam's line
  // stays untouched.
  await expect
    .poll(() => file.text)
    .toBe("Name,Price,\nAssam,8\nSencha,Darjeeling,9\nDarjeeling,Assam,8\n")
  await userEvent.keyboard("{Control>}z{/Control}")
  expect(file.text).toBe(teas)
})
