/*
 * Shows the select closed in a table of states, with and without a choice, and once opened inside
 * a field. All of them share the same options, among them a disabled one in a second group.
 */
import { SivoField } from "../field/SivoField.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable, type StatesTableProps } from "../gallery/StatesTable.tsx"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectGroup,
  SivoSelectItem,
  SivoSelectLabel,
  SivoSelectTrigger
} from "./SivoSelect.tsx"

function Options() {
  return (
    <SivoSelectContent>
      <SivoSelectGroup>
        <SivoSelectLabel>Oska</SivoSelectLabel>
        <SivoSelectItem value="large">Large</SivoSelectItem>
        <SivoSelectItem value="small">Small</SivoSelectItem>
      </SivoSelectGroup>
      <SivoSelectGroup>
        <SivoSelectLabel>On this machine</SivoSelectLabel>
        <SivoSelectItem value="local" disabled>
          None yet
        </SivoSelectItem>
      </SivoSelectGroup>
    </SivoSelectContent>
  )
}

/**
 * Each row is a function of the state's name. Only "Off" is handled here, by disabling the
 * trigger.
 */
const states: StatesTableProps["rows"] = {
  Chosen: (state: string) => (
    <SivoSelect defaultValue="large">
      <SivoSelectTrigger aria-label="Model" disabled={state === "Off"} className="w-25" />
      <Options />
    </SivoSelect>
  ),
  // Without a default value nothing is chosen, so the trigger shows its placeholder.
  Empty: (state: string) => (
    <SivoSelect>
      <SivoSelectTrigger
        aria-label="Model"
        placeholder="Choose"
        disabled={state === "Off"}
        className="w-25"
      />
      <Options />
    </SivoSelect>
  )
}

function States() {
  return <StatesTable rows={states} />
}

/**
 * `open` is fixed and no handler answers it, so the list stays open even after a choice. The value
 * itself is free to change, as "large" is only its default.
 */
function Open() {
  return (
    <div className="w-75 p-5">
      <SivoField label="Model" helper="Slower, and better at long tasks.">
        <SivoSelect defaultValue="large" open>
          <SivoSelectTrigger />
          <Options />
        </SivoSelect>
      </SivoField>
    </div>
  )
}

export default {
  title: "Selects",
  examples: { States, Open: { Example: Open, frameHeight: 260 } }
} satisfies GallerySection
