/*
 * Draws the inside of a chip, an icon followed by a label, and leaves the frame and any link to
 * the caller. The label is worked out afresh where possible: a library's name is queried and a
 * tool's is translated, while the label stored in the chip serves the rest and stands in for a
 * library name that is not available.
 */
import { useQuery } from "@tanstack/react-query"
import type { ReactNode } from "react"
import { cn, IconFile } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { getSupportedToolCallName, type SupportedToolCallName } from "../../message-model/index.ts"
import { CHIP_KINDS } from "../content/chipKinds.ts"
import type { SlashNodeAttrs } from "../content/EditorContent.ts"
import { ChipIcon } from "./ChipIcon.tsx"

/**
 * A character without width that forbids a line break on either side of it.
 */
const WORD_JOINER = "\u2060"

/** What a chip shows, in the composer as in a message. */
export function SlashNodeDisplay({ nodeAttr }: { readonly nodeAttr: SlashNodeAttrs }) {
  return (
    <>
      {nodeAttr.slashType === "inline-file" ? (
        <IconFile size={14} aria-hidden className="me-1 inline-block align-[-2px]" />
      ) : (
        <ChipIcon nodeAttr={nodeAttr} />
      )}
      {
        // Keeps the icon on the line of the first word.
        WORD_JOINER
      }
      <SlashNodeTextLabel nodeAttr={nodeAttr} />
    </>
  )
}

export function SlashNodeTextLabel({ nodeAttr }: { readonly nodeAttr: SlashNodeAttrs }) {
  // Order matters: a library's value is an id to look up, so it is dealt with before the value is
  // tested as a tool name. For a known tool the translated name wins over the stored label.
  const { subType, selectedValue, selectedLabel } = nodeAttr
  if (subType === CHIP_KINDS.library) {
    return <SlashNodeLibraryLabel selectedLabel={selectedLabel} selectedValue={selectedValue} />
  }
  if (isToolName(selectedValue)) return <SlashNodeToolLabel selectedValue={selectedValue} />
  return selectedLabel ? <SlashNodeInlineLabel>{selectedLabel}</SlashNodeInlineLabel> : null
}

/** A library may have another name by now. */
export function SlashNodeLibraryLabel({
  selectedLabel,
  selectedValue
}: Pick<SlashNodeAttrs, "selectedLabel" | "selectedValue">) {
  const { data, isPending } = useQuery(
    procedureUtils.library.get.queryOptions(
      { id: selectedValue },
      { enabled: selectedValue !== "" }
    )
  )
  // The stored label shows, faded, while the query is pending, and at full strength if it fails.
  // An empty fetched name falls back to it too.
  const label = data?.name || selectedLabel
  if (!label) return null
  return <SlashNodeInlineLabel isFaded={isPending}>{label}</SlashNodeInlineLabel>
}

/**
 * A component of its own, so the translation hook runs just for chips that name a tool.
 */
export function SlashNodeToolLabel({ selectedValue }: Pick<SlashNodeAttrs, "selectedValue">) {
  return <SlashNodeInlineLabel>{useGetToolLabels()(selectedValue)}</SlashNodeInlineLabel>
}

export function SlashNodeInlineLabel({
  isFaded = false,
  children
}: {
  readonly isFaded?: boolean
  readonly children: ReactNode
}) {
  return <span className={cn("min-w-0", isFaded && "opacity-50")}>{children}</span>
}

/** A function from a tool's name to what it is called on the screen. */
export function useGetToolLabels(): (tool: string) => string {
  const t = useTranslations("Chat.editor.tools")
  return (tool) => {
    const name = getSupportedToolCallName(tool)
    // The general name tool means the name was not recognised, and it is then shown as it came.
    return name === "tool" ? tool : t(name)
  }
}

function isToolName(value: string): boolean {
  // The satisfies check makes the compiler object if tool ever stops being one of the supported
  // names.
  return (
    value !== "" && getSupportedToolCallName(value) !== ("tool" satisfies SupportedToolCallName)
  )
}
