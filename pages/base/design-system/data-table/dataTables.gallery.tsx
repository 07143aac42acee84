/*
 * Shows the tables of the design system with made-up deliveries, from a full data table down to
 * bare table parts without an engine. The two data tables share their columns but have ids of
 * their own, so hiding a column in one leaves the stored choice of the other alone. Items and
 * columns are made outside the components, since the engine wants the same lists on each render.
 */
import { useState } from "react"
import { SivoBadge } from "../badge/SivoBadge.tsx"
import { SivoButton } from "../button/SivoButton.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoInitialsIcon } from "../identity/SivoInitialsIcon.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoLeadCell, SivoNumberCell } from "../table/cells.tsx"
import {
  SivoTableBody,
  SivoTableCell,
  SivoTableHead,
  SivoTableHeader,
  SivoTableRow
} from "../table/SivoTable.tsx"
import { flexible } from "./columnLayout.ts"
import type { SivoTableColumn } from "./dataTableFeatures.ts"
import { SivoDataTable } from "./SivoDataTable.tsx"
import { SivoDataTableGlobalFilter } from "./SivoDataTableGlobalFilter.tsx"
import { useSivoDataTable } from "./useSivoDataTable.ts"

interface Delivery {
  readonly stall: string
  readonly cheese: string
  /**
   * Null gives the examples a cell without a number.
   */
  readonly wheels: number | null
  readonly isLate: boolean
}

/**
 * The Arabic name puts text from right to left into every fifth row.
 */
const stalls = ["Harbour", "Market square", "Station", "Kirkegata", "أسواق الوادي"]
const cheeses = ["Fjellost", "Brunost", "Gamalost"]
/**
 * The number after the stall makes it unique, which it must be as the id of the row. Index 3 gives
 * "Kirkegata 4" with Fjellost and null wheels; index 1 gives "Market square 2" with Brunost, 37
 * wheels, and late.
 */
const deliveries: readonly Delivery[] = Array.from({ length: 30 }, (_, index) => ({
  stall: `${stalls[index % stalls.length]} ${index + 1}`,
  cheese: cheeses[index % cheeses.length]!,
  wheels: index % 7 === 3 ? null : (index * 37) % 1200,
  isLate: index % 4 === 1
}))
/**
 * Indexes 1, 5, 9 and so on up to 29: eight deliveries.
 */
const lateDeliveries = deliveries.filter(({ isLate }) => isLate)

const columns: readonly SivoTableColumn<Delivery>[] = [
  {
    accessorKey: "stall",
    header: "Stall",
    enableHiding: false,
    meta: { sizing: flexible(2, { minWidth: 160 }) },
    // Takes the name from the item, as both the icon and the text need it.
    cell: ({ row }) => (
      <SivoLeadCell leading={<SivoInitialsIcon name={row.original.stall} size="sm" />}>
        {row.original.stall}
      </SivoLeadCell>
    )
  },
  { accessorKey: "cheese", header: "Cheese", meta: { sizing: flexible({ minWidth: 100 }) } },
  {
    accessorKey: "wheels",
    header: "Wheels",
    meta: { sizing: flexible({ minWidth: 80 }), thClassName: "text-end" },
    // Null becomes undefined here, so the number cell gets no content. Other values are grouped as
    // the browser's language does it, 1073 as "1,073" in English.
    cell: ({ getValue }) => <SivoNumberCell>{getValue()?.toLocaleString()}</SivoNumberCell>
  },
  {
    id: "state",
    header: "State",
    enableSorting: false,
    meta: { sizing: { kind: "pixel", width: 90 } },
    // This column has an id but no accessor, so there is no value to get and the cell reads the
    // item itself.
    cell: ({ row }) =>
      row.original.isLate ? (
        <SivoBadge color="orange">Late</SivoBadge>
      ) : (
        <SivoBadge color="green">There</SivoBadge>
      )
  }
]

function Deliveries() {
  // The stall at index 1, which is late, so one row is open with its text from the start. A click
  // moves this to another stall; one that is not late has nothing to show below it.
  const [opened, setOpened] = useState("Market square 2")
  const table = useSivoDataTable({
    tableId: "deliveries",
    organizationId: "gallery",
    columns,
    items: deliveries,
    getItemId: ({ stall }) => stall
  })
  // Hiding it goes through the engine's state, so the choice is stored and still holds after a
  // reload.
  const cheese = table.getColumn("cheese")
  return (
    <SivoFlex direction="column" gap={3}>
      <SivoFlex gap={2}>
        <SivoDataTableGlobalFilter table={table} placeholder="Find a stall" />
        <SivoButton variant="secondary" onClick={() => cheese?.toggleVisibility()}>
          Cheese
        </SivoButton>
      </SivoFlex>
      {/* Scrolls by the arrow keys. */}
      <div tabIndex={0} className="h-100 overflow-y-auto rounded-card-md ring-1 ring-default">
        <SivoDataTable
          table={table}
          label="Deliveries"
          enableColumnResizing
          useNewStyling
          rowProps={({ stall }) => ({ onClick: () => setOpened(stall) })}
          isRowExpanded={({ stall }) => stall === opened}
          renderExpandedRow={({ isLate }) =>
            isLate ? "The lorry has stopped behind the tunnel." : null
          }
          hasNextPage
        />
      </div>
    </SivoFlex>
  )
}

/** Its header has the colour of the rows, and a line once they go below it. */
function Card() {
  // The same columns as above, under another `tableId`: with the same one both tables would write
  // to one key.
  const table = useSivoDataTable({
    tableId: "late-deliveries",
    organizationId: "gallery",
    columns,
    items: lateDeliveries,
    getItemId: ({ stall }) => stall
  })
  return (
    // Scrolls by the arrow keys.
    <div tabIndex={0} className="h-50 overflow-y-auto rounded-card-md bg-card ring-1 ring-default">
      <SivoDataTable table={table} label="Late deliveries" variant="card" />
    </div>
  )
}

/**
 * Only the styled parts, with one row marked as selected through `data-state` and one number cell
 * left empty.
 */
function Plain() {
  return (
    <table className="w-full text-ui-sm">
      <SivoTableHeader>
        <SivoTableRow>
          <SivoTableHead>Cheese</SivoTableHead>
          <SivoTableHead className="text-end">Wheels</SivoTableHead>
        </SivoTableRow>
      </SivoTableHeader>
      <SivoTableBody>
        {cheeses.map((name, index) => (
          <SivoTableRow key={name} data-state={index === 1 ? "selected" : undefined}>
            <SivoTableCell>{name}</SivoTableCell>
            <SivoTableCell>
              <SivoNumberCell>{index === 2 ? null : 24 * (index + 1)}</SivoNumberCell>
            </SivoTableCell>
          </SivoTableRow>
        ))}
      </SivoTableBody>
    </table>
  )
}

/**
 * `satisfies` checks the section without widening its type.
 */
export default { title: "Tables", examples: { Deliveries, Card, Plain } } satisfies GallerySection
