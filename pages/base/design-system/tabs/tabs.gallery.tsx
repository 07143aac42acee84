/*
 * Shows tabs and toggles as examples for the gallery. The tabs come once with panels and once
 * without, which takes both paths of the triggers' `aria-controls`. The toggles come as a group
 * with one item chosen and as a table of single ones, where each row is a function from a state to
 * an element.
 */
import type { GallerySection } from "../gallery/GallerySection.ts"
import { StatesTable, type StatesTableProps } from "../gallery/StatesTable.tsx"
import { IconTextAlignCenter, IconTextAlignLeft, IconTextAlignRight } from "../icons/text.ts"
import { SivoFlex } from "../layout/SivoFlex.tsx"
import { SivoTypographyP } from "../text/SivoTypography.tsx"
import { SivoToggle } from "../toggle/SivoToggle.tsx"
import { SivoToggleGroup, SivoToggleGroupItem } from "../toggle/SivoToggleGroup.tsx"
import { SivoTabs, SivoTabsContent, SivoTabsList, SivoTabsTrigger } from "./SivoTabs.tsx"

/**
 * Each text is key, value and caption at once, so `defaultValue` in `Panels` has to match one of
 * them exactly.
 */
const views = ["Changes", "Terminal", "Files"]

/**
 * No variant is given, so this is the example that shows the default, `line`.
 */
function Panels() {
  return (
    <SivoTabs defaultValue="Changes" aria-label="Session">
      <SivoTabsList>
        {views.map((view) => (
          <SivoTabsTrigger key={view} value={view}>
            {view}
          </SivoTabsTrigger>
        ))}
      </SivoTabsList>
      {views.map((view) => (
        <SivoTabsContent key={view} value={view} className="pt-3">
          <SivoTypographyP size="sm" variant="muted">
            {view} of the session
          </SivoTypographyP>
        </SivoTabsContent>
      ))}
    </SivoTabs>
  )
}

/**
 * These tabs have no `SivoTabsContent`, so `hasPanels` stays false in both rows. `as const` keeps
 * the two names as literals, which the `variant` prop asks for.
 */
function Variants() {
  return (
    <SivoFlex gap={6} alignItems="center">
      {(["pill", "segmented"] as const).map((variant) => (
        <SivoTabs key={variant} variant={variant} defaultValue="Day" aria-label={variant}>
          <SivoTabsList>
            {["Day", "Week", "Month"].map((span) => (
              <SivoTabsTrigger key={span} value={span} disabled={span === "Month"}>
                {span}
              </SivoTabsTrigger>
            ))}
          </SivoTabsList>
        </SivoTabs>
      ))}
    </SivoFlex>
  )
}

function Choice() {
  return (
    <SivoToggleGroup defaultValue="Book" aria-label="Line length">
      {["Short", "Book", "Wide"].map((length) => (
        <SivoToggleGroupItem key={length} value={length}>
          {length}
        </SivoToggleGroupItem>
      ))}
    </SivoToggleGroup>
  )
}

/**
 * Two meanings of "Off" meet here: as a row name it is a toggle that is not pressed, while as a
 * `state` it disables the toggle of any row.
 */
const toggles: StatesTableProps["rows"] = {
  Off: (state: string) => (
    <SivoToggle aria-label="Left" disabled={state === "Off"}>
      <IconTextAlignLeft size={16} />
    </SivoToggle>
  ),
  // `defaultPressed` only sets the start, so a press can still turn this one off.
  On: (state: string) => (
    <SivoToggle aria-label="Centre" defaultPressed disabled={state === "Off"}>
      <IconTextAlignCenter size={16} />
    </SivoToggle>
  ),
  // It has a visible text and so needs no `aria-label`, unlike the two rows with only an icon.
  Outline: (state: string) => (
    <SivoToggle variant="outline" disabled={state === "Off"}>
      <IconTextAlignRight size={16} />
      Right
    </SivoToggle>
  )
}

function Toggles() {
  return <StatesTable rows={toggles} />
}

export default {
  title: "Tabs and toggles",
  examples: { Panels, Variants, Choice, Toggles }
} satisfies GallerySection
