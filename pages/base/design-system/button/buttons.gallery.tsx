/*
 * Shows the buttons in their variants, sizes and combinations for the gallery. Each example is a
 * component without props, and the default export gathers them under one title. Only `Variants`
 * goes through `StatesTable`, which calls back with the name of a state; the others lay out fixed
 * buttons.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable } from "../gallery/StatesTable.tsx"
import { IconCopy, IconDots, IconDownload, IconPlus } from "../icons/actions.tsx"
import { IconChevronDownSm } from "../icons/arrows.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoButton, type SivoButtonProps } from "./SivoButton.tsx"
import { SivoButtonGroup } from "./SivoButtonGroup.tsx"
import { SivoButtonLeadIcon, SivoButtonTailIcon } from "./SivoButtonIcons.tsx"
import { SivoButtonTooltip } from "./SivoButtonTooltip.tsx"
import { SivoCopyButton } from "./SivoCopyButton.tsx"

/**
 * The key names the row in the table, the value is the variant drawn there.
 */
const variants: Readonly<Record<string, SivoButtonProps["variant"]>> = {
  Primary: "primary",
  Secondary: "secondary",
  Ghost: "ghost",
  "Ghost, muted": "ghost-muted",
  "Ghost, informative": "ghost-informative",
  Soft: "soft",
  Dashed: "dashed",
  Danger: "danger"
}

/**
 * Each entry becomes a pair of a name and a function that draws the button for one state. "Busy"
 * is asked for below as an extra state; a name other than "Off" and "Busy" gives the plain button.
 */
function Variants() {
  const rows = Object.entries(variants).map(([name, variant]) => [
    name,
    (state: string) => (
      <SivoButton variant={variant} isDisabled={state === "Off"} isLoading={state === "Busy"}>
        {state === "Busy" ? "Saving" : "Save"}
      </SivoButton>
    )
  ])
  return <StatesTable moreStates={["Busy"]} rows={Object.fromEntries(rows)} />
}

/**
 * The number in a label is the height in pixels: `h-5` is 5 × 4 = 20, and `h-9` is 36. The button
 * without a size shows the default `sm`, `h-7`, which is 28.
 */
function Sizes() {
  return (
    <SivoFlex alignItems="center" gap={2} wrap="wrap">
      <SivoButton size="2xs">Tiny 20</SivoButton>
      <SivoButton size="xs">Small 24</SivoButton>
      <SivoButton>Medium 28</SivoButton>
      <SivoButton size="lg">Large 36</SivoButton>
      <SivoButton shape="pill" variant="secondary">
        Pill
      </SivoButton>
    </SivoFlex>
  )
}

/**
 * An icon comes through the `icon` prop, or as lead and tail elements among the children where
 * both sides need one. Icon-only buttons carry an `aria-label`, since they hold no text.
 */
function Icons() {
  return (
    <SivoFlex alignItems="center" gap={2} wrap="wrap">
      <SivoButton variant="secondary" size="xs" icon={IconPlus}>
        Add
      </SivoButton>
      <SivoButton variant="secondary" icon={IconDownload}>
        Export
      </SivoButton>
      <SivoButton variant="secondary">
        <SivoButtonLeadIcon icon={IconCopy} />
        Copy as
        <SivoButtonTailIcon icon={IconChevronDownSm} />
      </SivoButton>
      <SivoButton variant="secondary" mode="icon-only" icon={IconCopy} aria-label="Copy">
        <SivoButtonTooltip>Copy</SivoButtonTooltip>
      </SivoButton>
      <SivoButton variant="ghost" mode="icon-only" icon={IconDots} aria-label="More" />
      <SivoButton variant="ghost" size="2xs" mode="icon-only" icon={IconPlus} aria-label="Add" />
      <SivoButton variant="ghost" mode="icon-only" icon={IconCopy} aria-label="Copy" isLoading />
    </SivoFlex>
  )
}

/**
 * The variant is given once, on the group; its buttons name none.
 */
function Groups() {
  return (
    <SivoButtonGroup variant="secondary" aria-label="Commit">
      <SivoButton>Commit 3 files</SivoButton>
      <SivoButton mode="icon-only" icon={IconChevronDownSm} aria-label="More ways to commit" />
    </SivoButtonGroup>
  )
}

/**
 * The box must be `bg-inverted`: inverted buttons have a transparent background and inverted text,
 * which need it behind them.
 */
function Inverted() {
  return (
    <SivoFlex gap={0.5} className="w-fit rounded-card-md bg-inverted p-1">
      <SivoButton variant="soft" inverted icon={IconDownload}>
        Export
      </SivoButton>
      <SivoButton variant="soft" inverted icon={IconCopy}>
        Copy
      </SivoButton>
    </SivoFlex>
  )
}

/**
 * The second is a link that is off, for which a plain `<a>` has no attribute.
 */
function Links() {
  return (
    <SivoFlex gap={2}>
      <SivoButton variant="secondary" href="https://oska.example" target="_blank" rel="noopener">
        Open the guide
      </SivoButton>
      <SivoButton variant="secondary" href="https://oska.example" isDisabled>
        Not yet
      </SivoButton>
    </SivoFlex>
  )
}

const Copying = () => (
  <SivoCopyButton text="Cod is dearer than last year." aria-label="Copy" tooltip="Copy" />
)

/**
 * `satisfies` checks the shape and still keeps the exact type of the export.
 */
export default {
  title: "Buttons",
  examples: { Variants, Sizes, Icons, Groups, Inverted, Links, Copying }
} satisfies GallerySection
