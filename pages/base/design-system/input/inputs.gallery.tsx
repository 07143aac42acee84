/*
 * Shows the inputs of the design system side by side: their states, sizes, types, containers and
 * the kind with several lines. Each function draws one example, and the export at the end gathers
 * them for the gallery.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable, type StatesTableProps } from "../gallery/StatesTable.tsx"
import { IconMagnifier } from "../icons/actions.tsx"
import { IconXmark } from "../icons/IconXmark.ts"
import { IconCheck } from "../icons/marks.tsx"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoInput } from "./SivoInput.tsx"
import {
  SivoInputContainer,
  SivoInputLeadIcon,
  SivoInputTailButton,
  SivoInputTailIcon
} from "./SivoInputContainer.tsx"
import { SivoTextarea } from "./SivoTextarea.tsx"

/**
 * Each row gets the name of a state and draws itself for it. Only "Off" changes the props here.
 */
const states: StatesTableProps["rows"] = {
  Text: (state: string) => (
    <SivoInput aria-label="Folder" defaultValue="Storage" isDisabled={state === "Off"} />
  ),
  // `aria-invalid` alone brings the red edge, since the recipe styles by that attribute.
  Wrong: (state: string) => (
    <SivoInput aria-label="Limit" aria-invalid defaultValue="80 °C" isDisabled={state === "Off"} />
  )
}

function States() {
  return <StatesTable rows={states} />
}

function Sizes() {
  // `as const` keeps the names as literals, which the `size` prop asks for. The heights differ,
  // hence the centring.
  return (
    <SivoFlex gap={2} alignItems="center">
      {(["xs", "sm", "lg"] as const).map((size) => (
        <SivoInput
          key={size}
          type="email"
          size={size}
          aria-label="Work e-mail"
          placeholder="marit@solheimdairy.example"
        />
      ))}
    </SivoFlex>
  )
}

function Kinds() {
  // The browser takes dates only in these ISO forms, whatever the language of the page, and leaves
  // the field empty for others.
  return (
    <SivoFlex gap={2}>
      <SivoInput type="number" aria-label="Limit" defaultValue="12" />
      <SivoInput type="date" aria-label="Day" defaultValue="2026-03-12" />
      <SivoInput type="datetime-local" aria-label="Start" defaultValue="2026-03-12T09:14" />
    </SivoFlex>
  )
}

function Containers() {
  // No input here names a variant: each finds the container's context and becomes "unstyled", so
  // that there is one edge and not two.
  return (
    <SivoFlex gap={2}>
      <SivoInputContainer>
        <SivoInputLeadIcon icon={IconMagnifier} />
        <SivoInput aria-label="Search" defaultValue="Cheese" />
        <SivoInputTailButton mode="icon-only" icon={IconXmark} aria-label="Clear" />
      </SivoInputContainer>
      <SivoInputContainer variant="soft">
        <SivoInputLeadIcon icon={IconMagnifier} />
        <SivoInput aria-label="Search" placeholder="Search chats" />
      </SivoInputContainer>
      <SivoInputContainer>
        <SivoInput aria-label="Address" defaultValue="oska.example" />
        <SivoInputTailIcon icon={IconCheck} className="text-success" />
      </SivoInputContainer>
    </SivoFlex>
  )
}

function Multiline() {
  // The second one has a `value` without a change handler, which React accepts only with
  // `readOnly`. Its text also gives it `dir="auto"`, while the empty first one gets no direction.
  return (
    <SivoFlex gap={2}>
      <SivoTextarea aria-label="Note" rows={3} placeholder="What should others know?" />
      <SivoTextarea aria-label="Prompt" rows={3} readOnly value="Answer in short sentences." />
    </SivoFlex>
  )
}

export default {
  title: "Inputs",
  examples: { States, Sizes, Kinds, Containers, Multiline }
} satisfies GallerySection
