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

/** What a message says, besides its text. */
export const contentFields = [
  "files",
  "workflow",
  "reviewComments",
  "annotations"
] as const satisfies readonly FieldName[]

/** The fields whose errors depend on this one: each content can make a message too long. */
export const getFieldDeps = (name: FieldName): FieldName[] =>
  contentFields.some((one) => one === name) ? ["message"] : []
