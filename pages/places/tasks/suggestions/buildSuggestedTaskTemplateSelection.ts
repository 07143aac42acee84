/*
 * Turns a visible template and its prompt text into the values a new task's form begins with. For
 * a connector-specific template the message opens with a chip for each connector, held together by
 * the given copy, and ends with the prompt; for others it is the prompt alone. The schedule is
 * cloned deeply, so changes to the selection don't reach the template.
 */
import { CHIP_KINDS, type ChipRun, type EditorContent } from "../../../talk/composer/index.ts"
import type { FormPrompt } from "../dialog/prompt/FormPrompt.ts"
import type { FormSchedule } from "../schedule/FormSchedule.ts"
import type { TaskConnector } from "../TaskConnector.ts"
import type { VisibleTemplate } from "./visibleTemplates.ts"

/** What stands around the connectors in the text. */
export interface ConnectorPromptCopy {
  readonly prefix: string
  readonly separator: string
  readonly suffix: string
}

export interface TemplateSelection {
  readonly id: string
  readonly prompt: FormPrompt
  readonly schedule: FormSchedule
}

/** What the dialog begins with. */
export const buildSuggestedTaskTemplateSelection = (
  template: VisibleTemplate,
  prompt: string,
  connectorPromptCopy: ConnectorPromptCopy
): TemplateSelection => ({
  id: template.id,
  prompt: {
    message: buildPromptMessage(
      prompt,
      template.kind === "connector-specific" ? template.connectors : [],
      connectorPromptCopy
    ),
    libraries: [],
    project: null
  },
  schedule: structuredClone(template.schedule)
})

function buildPromptMessage(
  prompt: string,
  connectors: readonly TaskConnector[],
  { prefix, separator, suffix }: ConnectorPromptCopy
): EditorContent {
  // Without connectors the prefix and suffix are left out too, as they would have nothing to
  // enclose.
  if (connectors.length === 0) return [{ type: "text", content: prompt }]
  // Two connectors give five runs: prefix, chip, separator, chip, then suffix and prompt joined in
  // one text.
  return [
    ...connectors.flatMap((connector, index): EditorContent => [
      { type: "text", content: index === 0 ? prefix : separator },
      buildConnectorSlashChunk(connector)
    ]),
    { type: "text", content: `${suffix}${prompt}` }
  ]
}

/**
 * The id is the chip's value and the display name its label; a null icon address becomes an empty
 * string.
 */
const buildConnectorSlashChunk = ({ id, displayName, iconUrl }: TaskConnector): ChipRun => ({
  type: "slash",
  content: {
    slashType: "text-tag",
    selectedValue: id,
    selectedLabel: displayName,
    selectedDescription: "",
    subType: CHIP_KINDS.connection,
    icon: "",
    iconUrl: iconUrl ?? "",
    componentName: "",
    skillId: ""
  }
})
