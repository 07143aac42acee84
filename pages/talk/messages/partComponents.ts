/*
 * Maps the type of each message part to the component that draws it, so a renderer can look the
 * component up by the part's type instead of branching.
 */
import type { ComponentType } from "react"
import { LateMcpAppMessagePart } from "../live-apps/index.ts"
import type { MessagePart } from "../message-model/index.ts"
import {
  PluginChangeProposalMessagePart,
  SkillChangeProposalMessagePart,
  CanvasMessagePart,
  DraftCanvasMessagePart,
  FilesMessagePart,
  GeneratedImageMessagePart,
  ScheduledTaskMessagePart,
  TextMessagePart,
  ToolCallConfirmationMessagePart,
  WorkingStepMessagePart,
  type PartProps
} from "../message-parts/index.ts"
import { TaskCallbackMessagePart } from "./TaskCallbackMessagePart.tsx"
import { WorkflowMessagePart } from "./WorkflowMessagePart.tsx"

/** Who draws what an answer holds. */
export const partComponents: {
  /**
   * Goes over the whole union of part types: a type without an entry, or a component whose props
   * do not fit its type, does not compile. A new part type therefore needs a line here too.
   */
  readonly [Type in MessagePart["type"]]: ComponentType<PartProps<Type>>
} = {
  text: TextMessagePart,
  working_step: WorkingStepMessagePart,
  tool_call_confirmation_step: ToolCallConfirmationMessagePart,
  task_callback: TaskCallbackMessagePart,
  workflow: WorkflowMessagePart,
  files: FilesMessagePart,
  generated_image: GeneratedImageMessagePart,
  canva: CanvasMessagePart,
  draft_canva: DraftCanvasMessagePart,
  skill_change_proposal: SkillChangeProposalMessagePart,
  plugin_change_proposal: PluginChangeProposalMessagePart,
  mcp_app_resource: LateMcpAppMessagePart,
  scheduled_task: ScheduledTaskMessagePart
}
