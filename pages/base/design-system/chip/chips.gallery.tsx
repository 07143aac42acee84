/*
 * Shows chips as gallery examples: a table of their states, chips used as independent filters, and
 * chips as the choices of one toggle group. The table calls a row function with a state's name,
 * and the name "Off" gives a disabled chip.
 */
import { useState } from "react"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable, type StatesTableProps } from "../gallery/StatesTable.tsx"
import { IconXmark } from "../icons/IconXmark.ts"
import { IconShield, IconShieldCheck } from "../icons/marks.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoToggleGroup } from "../toggle/SivoToggleGroup.tsx"
import { SivoChip, SivoChipIcon } from "./SivoChip.tsx"

const states: StatesTableProps["rows"] = {
  Off: (state: string) => <SivoChip disabled={state === "Off"}>With files</SivoChip>,
  On: (state: string) => (
    <SivoChip defaultPressed disabled={state === "Off"}>
      Unread
    </SivoChip>
  )
}

function States() {
  return <StatesTable rows={states} />
}

function Filters() {
  // Starts pressed, so the cross shows at first. A press sets false, which releases the chip and
  // takes the cross away.
  const [isUnread, setIsUnread] = useState(true)
  return (
    <SivoFlex gap={2}>
      <SivoChip pressed={isUnread} onPressedChange={setIsUnread}>
        Unread
        {isUnread && <SivoChipIcon icon={IconXmark} />}
      </SivoChip>
      <SivoChip>With files</SivoChip>
      <SivoChip>Mine</SivoChip>
    </SivoFlex>
  )
}

/**
 * The group holds the choice here: "ask" starts out pressed because it equals that chip's value.
 */
function OneOfSeveral() {
  return (
    <SivoToggleGroup variant="separate" defaultValue="ask" aria-label="Approval">
      <SivoChip value="ask">
        <IconShield />
        Ask first
      </SivoChip>
      <SivoChip value="allow">
        <IconShieldCheck />
        Allow edits
      </SivoChip>
    </SivoToggleGroup>
  )
}

export default {
  title: "Chips",
  examples: { States, Filters, "One of several": OneOfSeveral }
} satisfies GallerySection
