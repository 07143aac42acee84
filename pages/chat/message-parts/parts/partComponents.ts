import type { ComponentType } from "react"
import type { MessagePart } from "../MessagePart.ts"
import { CanvasMessagePart, DraftCanvasMessagePart } from "./CanvasMessagePart.tsx"
import { FilesMessagePart } from "./FilesMessagePart.tsx"
import { GeneratedImageMessagePart } from "./GeneratedImageMessagePart.tsx"
import type { PartProps } from "./PartProps.ts"
import {
  PluginChangeProposalMessagePart,
  SkillChangeProposalMessagePart
} from "./ProposalMessagePart.tsx"
import { TaskCallbackMessagePart } from "./TaskCallbackMessagePart.tsx"
import { TextMessagePart } from "./TextMessagePart.tsx"
import { ToolCallConfirmationMessagePart } from "./ToolCallConfirmationMessagePart.tsx"
import { WorkingStepMessagePart } from "./WorkingStepMessagePart.tsx"

/** Who draws what an answer holds. */
export const partComponents: {
  readonly [Type in MessagePart["type"]]: ComponentType<PartProps<Type>>
} = {
  text: TextMessagePart,
  working_step: WorkingStepMessagePart,
  tool_call_confirmation_step: ToolCallConfirmationMessagePart,
  task_callback: TaskCallbackMessagePart,
  files: FilesMessagePart,
  generated_image: GeneratedImageMessagePart,
  canva: CanvasMessagePart,
  draft_canva: DraftCanvasMessagePart,
  skill_change_proposal: SkillChangeProposalMessagePart,
  plugin_change_proposal: PluginChangeProposalMessagePart
}
