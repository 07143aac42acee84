/*
 * Shows checkboxes, radios and switches as gallery examples: bare in a table of states, beside
 * their labels, and with descriptions below the labels. The bare controls carry an aria-label, as
 * no text stands beside them, while the others sit in a container together with their texts. Most
 * controls keep their own state from a default; the radio group for sharing is controlled by React
 * state instead.
 */
import { useState } from "react"
import { SivoCheckbox } from "../checkbox/SivoCheckbox.tsx"
import {
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxIcon,
  SivoCheckboxLabel
} from "../checkbox/SivoCheckboxContainer.tsx"
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable, type StatesTableProps } from "../gallery/StatesTable.tsx"
import { IconFolder } from "../icons/files.tsx"
import { SivoGrid } from "../layout/SivoGrid.tsx"
import { SivoRadio, SivoRadioGroup } from "../radio/SivoRadio.tsx"
import {
  SivoRadioContainer,
  SivoRadioDescription,
  SivoRadioLabel
} from "../radio/SivoRadioContainer.tsx"
import { SivoRadioGroupItem } from "../radio/SivoRadioGroupItem.tsx"
import { SivoSwitch } from "../switch/SivoSwitch.tsx"
import {
  SivoSwitchContainer,
  SivoSwitchDescription,
  SivoSwitchLabel
} from "../switch/SivoSwitchContainer.tsx"

/**
 * The table hands each function the name of a state. "Off" disables the control, and under other
 * names these functions give the same element.
 */
const states: StatesTableProps["rows"] = {
  Unchecked: (state: string) => <SivoCheckbox aria-label="Read" isDisabled={state === "Off"} />,
  Checked: (state: string) => (
    <SivoCheckbox aria-label="Read" defaultChecked isDisabled={state === "Off"} />
  ),
  // Partly selected takes two props together: checked, and allSelected set to false.
  Some: (state: string) => (
    <SivoCheckbox aria-label="All" checked allSelected={false} isDisabled={state === "Off"} />
  ),
  // Marked by aria-invalid alone, with no field around it to say that the value is wrong.
  Wrong: (state: string) => (
    <SivoCheckbox aria-label="Agree" aria-invalid isDisabled={state === "Off"} />
  ),
  "Switch off": (state: string) => <SivoSwitch aria-label="Sound" isDisabled={state === "Off"} />,
  "Switch on": (state: string) => (
    <SivoSwitch aria-label="Sound" defaultChecked isDisabled={state === "Off"} />
  )
}

function States() {
  return <StatesTable rows={states} />
}

/**
 * The label is taken out for the text and the key, and the rest is spread onto the checkbox as
 * props. Labels must therefore differ from one another, and other fields must be props that
 * SivoCheckbox knows.
 */
const checkboxes = [
  { label: "Read my folders", defaultChecked: true },
  { label: "Change files" },
  { label: "Run commands", isDisabled: true }
]

/**
 * Nothing here gives a position, so the controls stand on their default side. The first radio uses
 * SivoRadioGroupItem, which takes its text as children, while the other two put a container, a
 * radio and a label together by hand.
 */
function Texts() {
  return (
    <SivoGrid columns={2} gapX={5} gapY={4}>
      <div>
        {checkboxes.map(({ label, ...checkbox }) => (
          <SivoCheckboxContainer key={label}>
            <SivoCheckbox {...checkbox} />
            <SivoCheckboxLabel>{label}</SivoCheckboxLabel>
          </SivoCheckboxContainer>
        ))}
      </div>
      <SivoRadioGroup defaultValue="always" aria-label="Permission">
        <SivoRadioGroupItem value="always">Ask every time</SivoRadioGroupItem>
        <SivoRadioContainer>
          <SivoRadio value="once" />
          <SivoRadioLabel>Ask once per folder</SivoRadioLabel>
        </SivoRadioContainer>
        <SivoRadioContainer>
          <SivoRadio value="never" isDisabled />
          <SivoRadioLabel>Never ask</SivoRadioLabel>
        </SivoRadioContainer>
      </SivoRadioGroup>
      <SivoSwitchContainer>
        <SivoSwitch defaultChecked />
        <SivoSwitchLabel>Record with sound</SivoSwitchLabel>
      </SivoSwitchContainer>
      <SivoSwitchContainer>
        <SivoSwitch />
        <SivoSwitchLabel>Record the screen</SivoSwitchLabel>
      </SivoSwitchContainer>
    </SivoGrid>
  )
}

/**
 * The checkbox keeps the default position and has an icon before its label; the radios and the
 * switch stand to the right of their texts.
 */
function Descriptions() {
  // Must equal the value of one of the radios below, "team" or "me", for one to be selected.
  // Choosing "Only me" calls setShare with "me", which comes back to the group as its value.
  const [share, setShare] = useState("team")
  return (
    <SivoGrid columns={1} gap={4} className="max-w-100">
      <SivoCheckboxContainer>
        <SivoCheckbox defaultChecked />
        <SivoCheckboxIcon>
          <IconFolder size={16} />
        </SivoCheckboxIcon>
        <SivoCheckboxLabel>Dairy</SivoCheckboxLabel>
        <SivoCheckboxDescription>
          1,204 files. Oska reads them when a question needs them, and never all at once.
        </SivoCheckboxDescription>
      </SivoCheckboxContainer>
      <SivoRadioGroup value={share} onValueChange={setShare} aria-label="Share" className="gap-2">
        <SivoRadioContainer position="right">
          <SivoRadio value="team" />
          <SivoRadioLabel>My team</SivoRadioLabel>
          <SivoRadioDescription>Everyone in Solheim Dairy can open it.</SivoRadioDescription>
        </SivoRadioContainer>
        <SivoRadioContainer position="right">
          <SivoRadio value="me" />
          <SivoRadioLabel>Only me</SivoRadioLabel>
          <SivoRadioDescription>You can invite people one by one.</SivoRadioDescription>
        </SivoRadioContainer>
      </SivoRadioGroup>
      <SivoSwitchContainer position="right">
        <SivoSwitch defaultChecked />
        <SivoSwitchLabel>Sources in the margin</SivoSwitchLabel>
        <SivoSwitchDescription>
          Where the window is wide enough. Otherwise below the answer.
        </SivoSwitchDescription>
      </SivoSwitchContainer>
    </SivoGrid>
  )
}

export default {
  title: "Choices",
  examples: { States, Texts, Descriptions }
} satisfies GallerySection
