/*
 * Mounts a table of three cheeses in a real browser and checks what the page shows: texts of rows,
 * `aria-sort` and measured widths. The tests go through `Table`, which joins the engine, the
 * filter and the table itself in one scrolling box. Each clears `localStorage` first, because the
 * choice of columns outlives a mount and would reach the next test. What follows an event is
 * mostly polled, as rendering may come later.
 */
import { useState } from "react"
import { expect, it, vi } from "vitest"
import { page, userEvent } from "vitest/browser"
import { mount } from "../gallery/mount.tsx"
import { flexible } from "./columnLayout.ts"
import type { SivoTableColumn } from "./dataTableFeatures.ts"
import { SivoDataTable, type SivoDataTableProps } from "./SivoDataTable.tsx"
import { SivoDataTableGlobalFilter } from "./SivoDataTableGlobalFilter.tsx"
import { useSivoDataTable } from "./useSivoDataTable.ts"

interface Cheese {
  readonly name: string
  readonly wheels: number
}

const cheeses: readonly Cheese[] = [
  { name: "Fjellost", wheels: 24 },
  { name: "Brunost", wheels: 7 },
  { name: "Gamalost", wheels: 120 }
]
const columns: readonly SivoTableColumn<Cheese>[] = [
  { accessorKey: "name", header: "Name", meta: { sizing: flexible({ minWidth: 100 }) } },
  { accessorKey: "wheels", header: "Wheels", meta: { sizing: flexible({ minWidth: 100 }) } }
]

/**
 * The items go to the engine, all other props to `SivoDataTable`. The ids are the names, so added
 * items need names of their own.
 */
function Table({
  items = cheeses,
  ...props
}: Partial<SivoDataTableProps<Cheese>> & { readonly items?: readonly Cheese[] }) {
  const table = useSivoDataTable({
    tableId: "cheeses",
    organizationId: "o1",
    columns,
    items,
    getItemId: ({ name }) => name
  })
  return (
    <div style={{ width: 600, height: 300, overflowY: "auto" }}>
      <SivoDataTableGlobalFilter table={table} placeholder="Find" />
      <button onClick={() => table.getColumn("wheels")!.toggleVisibility()}>Hide</button>
      <SivoDataTable {...props} table={table} label="Cheeses" />
    </div>
  )
}

/**
 * Leaves out rows hidden from assistive technology. An expanded row is a `tr` too, so it counts as
 * an entry of its own.
 */
const readRows = () =>
  Array.from(document.querySelectorAll("tbody tr:not([aria-hidden])"), (row) =>
    Array.from(row.children, ({ textContent }) => textContent).join(" ")
  )

it("sorts, filters, opens rows, and remembers which columns are shown", async () => {
  localStorage.clear()
  const unmount = await mount(
    <Table
      isRowExpanded={() => true}
      renderExpandedRow={({ wheels }) => (wheels > 100 ? "Plenty" : null)}
    />
  )
  // All rows are said to be expanded, but only Gamalost has more than 100 wheels. Where
  // `renderExpandedRow` gives null, no further row appears.
  expect(readRows()).toEqual(["Fjellost 24", "Brunost 7", "Gamalost 120", "Plenty"])
  const header = page.getByRole("columnheader", { name: "Name" })
  await userEvent.click(header.getByRole("button"))
  await expect.element(header).toHaveAttribute("aria-sort", "ascending")
  expect(readRows()).toEqual(["Brunost 7", "Fjellost 24", "Gamalost 120", "Plenty"])
  // Lower case on purpose: "bru" has to find "Brunost".
  await userEvent.fill(page.getByRole("textbox", { name: "Find" }), "bru")
  await expect.poll(readRows).toEqual(["Brunost 7"])
  await userEvent.click(page.getByRole("button", { name: "Hide" }))
  await expect.poll(readRows).toEqual(["Brunost"])
  unmount()
  // A new mount starts without order and filter, so the cheeses come in their first order. Only
  // the hidden column is read back from storage.
  await mount(<Table />)
  expect(readRows()).toEqual(["Fjellost", "Brunost", "Gamalost"])
})

it("reads on when its end comes into view, and not again by itself after a failure", async () => {
  localStorage.clear()
  const onNextPage = vi.fn()
  function Pages() {
    // The number of pages so far. At 3 there is no next one, so two arrivals end the reading.
    const [count, setCount] = useState(1)
    const [isFetching, setIsFetching] = useState(false)
    const [items, setItems] = useState(cheeses)
    return (
      <>
        <Table
          items={items}
          hasNextPage={count < 3}
          isFetchingNextPage={isFetching}
          onNextPage={() => {
            // Only the start is told here. The buttons end the fetch, with or without new items,
            // so the test decides when that happens.
            onNextPage()
            setIsFetching(true)
          }}
        />
        <button onClick={() => setIsFetching(false)}>Fail</button>
        <button
          onClick={() => {
            setIsFetching(false)
            setCount(count + 1)
            setItems([...items, { name: `Ost ${count}`, wheels: 1 }])
          }}
        >
          Arrive
        </button>
      </>
    )
  }
  await mount(<Pages />)
  // Nothing has been scrolled yet: the end is in view from the start, which is enough for the
  // first call.
  await expect.poll(() => onNextPage.mock.calls.length).toBe(1)
  await userEvent.click(page.getByRole("button", { name: "Arrive" }))
  await expect.poll(() => onNextPage.mock.calls.length).toBe(2)
  await userEvent.click(page.getByRole("button", { name: "Fail" }))
  await userEvent.click(page.getByRole("button", { name: "Arrive" }))
  // Three cheeses and two arrivals make five rows. That there are still two calls shows that the
  // failure led to no third one, although a next page was left at that time.
  await expect.poll(readRows).toHaveLength(5)
  expect(onNextPage).toHaveBeenCalledTimes(2)
})

const readWidths = () =>
  Array.from(document.querySelectorAll("th"), (cell) =>
    Math.round(cell.getBoundingClientRect().width)
  )

// From right to left the first column grows towards the left, so the arrow that widens it is the
// other one.
it.each([
  { dir: "ltr", wider: "{ArrowRight}" },
  { dir: "rtl", wider: "{ArrowLeft}" }
])("moves the edge between two columns ($dir)", async ({ dir, wider }) => {
  localStorage.clear()
  await mount(
    <div dir={dir}>
      <Table enableColumnResizing />
    </div>
  )
  const [name, wheels] = readWidths() as [number, number]
  const edge = page.getByRole("button", { name: "Width of the column" }).first()
  ;(edge.element() as HTMLElement).focus()
  await userEvent.keyboard(wider)
  // One key press moves the edge by 16 pixels. What the first column gains the second loses, so
  // the sum stays.
  await expect.poll(readWidths).toEqual([name + 16, wheels - 16])
})
