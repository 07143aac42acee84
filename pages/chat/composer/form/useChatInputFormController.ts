import { useController, type UseControllerProps, type UseControllerReturn } from "react-hook-form"
import type { ChatInputRecord } from "../input-data/ChatInputRecord.ts"

type FieldName = keyof ChatInputRecord

/** One field of the composer around the component. */
export function useChatInputFormController<Name extends FieldName>({
  rules,
  ...options
}: UseControllerProps<ChatInputRecord, Name>): UseControllerReturn<ChatInputRecord, Name> {
  return useController<ChatInputRecord, Name>({
    ...options,
    rules: { ...rules, deps: getFieldDeps(options.name) }
  })
}

/** Each of them can make a message worth sending, or too long. */
const contentFields = new Set<FieldName>(["files", "workflow", "reviewComments", "annotations"])

/** The fields whose errors depend on this one. */
export const getFieldDeps = (name: FieldName): FieldName[] =>
  contentFields.has(name) ? ["message"] : []
