/*
 * Assigns to each type of message part the component that draws it, so that the code which lists
 * the parts can look one up by `part.type`. Most of the components are imported directly and load
 * together with this table. The one for scheduled tasks is fetched by a dynamic import; a direct
 * import of its module here would undo that.
 */
import type { ComponentType } from "react"
import { createLateComponent } from "../../../design-system/index.ts"
import { LateMcpAppMessagePart } from "../../mcp-apps/lateMcpAppMessagePart.ts"
import type { MessagePart } from "../MessagePart.ts"
import { PluginChangeProposalMessagePart } from "../proposals/PluginChangeProposalMessagePart.tsx"
import { SkillChangeProposalMessagePart } from "../proposals/SkillChangeProposalMessagePart.tsx"
import { CanvasMessagePart, DraftCanvasMessagePart } from "./CanvasMessagePart.tsx"
import { FilesMessagePart } from "./FilesMessagePart.tsx"
import { GeneratedImageMessagePart } from "./GeneratedImageMessagePart.tsx"
import type { PartProps } from "./PartProps.ts"
import { TaskCallbackMessagePart } from "./TaskCallbackMessagePart.tsx"
import { TextMessagePart } from "./TextMessagePart.tsx"
import { ToolCallConfirmationMessagePart } from "./ToolCallConfirmationMessagePart.tsx"
import { WorkflowMessagePart } from "./WorkflowMessagePart.tsx"
import { WorkingStepMessagePart } from "./WorkingStepMessagePart.tsx"

/** Who draws what an answer holds. */
export const partComponents: {
  /**
   * Ties each key to the props of its own type. A type added to `MessagePart` fails to compile
   * until it has an entry here, and so does an entry whose component expects a part that does not
   * fit.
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
  // Few answers have one, and it brings a library for dates along.
  scheduled_task: createLateComponent(
    async () => (await import("../schedules/ScheduledTaskMessagePart.tsx")).ScheduledTaskMessagePart
  )
}
