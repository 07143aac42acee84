import { parseToolCallArguments } from "#shared/records/tool-calls/index.ts"
import { useTranslations } from "../../base/i18n/index.ts"
import type { ToolCall } from "./listToolCalls.ts"

type DescribedCall = Pick<ToolCall, "name" | "publicArguments">

/** What the changes of a tool call are called. */
export const CallDescription = ({ call }: { readonly call: DescribedCall }) =>
  useCallDescription(call)

export function useCallDescription({ name, publicArguments }: DescribedCall): string {
  const t = useTranslations("Chat.change_set_undo")
  if (name !== "bash") return t("files")
  // The assistant says what its command is for.
  const { description } = parseToolCallArguments(publicArguments)
  return (typeof description === "string" && description.trim()) || t("command")
}
