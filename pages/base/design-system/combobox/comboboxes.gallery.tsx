/*
 * Shows comboboxes with their lists held open: a single choice inside a field, several choices,
 * and a list that is still loading. `open` is fixed and no `onOpenChange` is given, so a choice
 * changes the value but does not close the list.
 */
import { useState } from "react"
import { SivoField } from "../field/SivoField.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { SivoCombobox, SivoComboboxContent, SivoComboboxTrigger } from "./SivoCombobox.tsx"
import {
  SivoComboboxEmpty,
  SivoComboboxGroup,
  SivoComboboxItem,
  SivoComboboxLoading
} from "./SivoComboboxItems.tsx"

/**
 * The keys are the values of the items and the names are what people read and search. "Investment
 * 2026" is found by its name, not by "bank".
 */
const folders = { storage: "Storage", bank: "Investment 2026", labels: "Labels and packaging" }

function One() {
  const [folder, setFolder] = useState("bank")
  // The state is any text, hence the cast for the lookup. Once "bank" is taken back the value is
  // empty, the lookup gives undefined and the trigger shows "No folder".
  return (
    <SivoField label="Folder" className="w-62 p-4">
      <SivoCombobox open value={folder} onValueChange={setFolder}>
        <SivoComboboxTrigger placeholder="No folder">
          {folders[folder as keyof typeof folders]}
        </SivoComboboxTrigger>
        <SivoComboboxContent searchPlaceholder="Find a folder">
          <SivoComboboxEmpty>No folder of this name</SivoComboboxEmpty>
          <SivoComboboxGroup heading="Work">
            {Object.entries(folders).map(([id, name]) => (
              <SivoComboboxItem key={id} value={id}>
                {name}
              </SivoComboboxItem>
            ))}
          </SivoComboboxGroup>
          <SivoComboboxGroup heading="Shared with me">
            <SivoComboboxItem value="market" disabled>
              Harbour market
            </SivoComboboxItem>
          </SivoComboboxGroup>
        </SivoComboboxContent>
      </SivoCombobox>
    </SivoField>
  )
}

/**
 * Each name is both the value of an item and its text, so the trigger can join the chosen values
 * as they are.
 */
const people = ["Marit Solheim", "Jonas Thorsen", "Aiko Kimura"]

function Several() {
  // Leaves the last one out, so that rows with and without a check stand side by side.
  const [chosen, setChosen] = useState<readonly string[]>(people.slice(0, 2))
  // No field surrounds this trigger, so it takes its name from `aria-label`.
  return (
    <div className="w-62 p-4">
      <SivoCombobox open multiple value={chosen} onValueChange={setChosen}>
        <SivoComboboxTrigger aria-label="People">{chosen.join(", ")}</SivoComboboxTrigger>
        <SivoComboboxContent>
          {people.map((person) => (
            <SivoComboboxItem key={person} value={person}>
              {person}
            </SivoComboboxItem>
          ))}
        </SivoComboboxContent>
      </SivoCombobox>
    </div>
  )
}

function Loading() {
  // The empty handler still matters: its presence turns the filter off, as for a list that is
  // searched elsewhere. With an empty value and no children the trigger shows its placeholder.
  return (
    <div className="w-62 p-4">
      <SivoCombobox open isSearchLoading value="" onValueChange={() => {}}>
        <SivoComboboxTrigger aria-label="Project" placeholder="Choose a project" />
        <SivoComboboxContent onSearchChange={() => {}}>
          <SivoComboboxLoading />
        </SivoComboboxContent>
      </SivoCombobox>
    </div>
  )
}

export default {
  title: "Comboboxes",
  examples: {
    One: { Example: One, frameHeight: 320 },
    Several: { Example: Several, frameHeight: 200 },
    Loading: { Example: Loading, frameHeight: 140 }
  }
} satisfies GallerySection
