/*
 * Puts the chat composer into the task form as its prompt field. The composer keeps its own form
 * state, which starts from the given prompt and is not steered from outside afterwards. A child
 * without any output listens to that state and passes message and model on to the task form.
 */
import { useEffect, useEffectEvent, type Ref } from "react"
import { useFormContext } from "react-hook-form"
import { PRODUCT_TYPES, VISIBILITIES } from "#shared/records/chat/kinds.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  ChatInput,
  ModelControls,
  SlashCommandMenu,
  useChatInputSettings,
  type ChatInputHandle,
  type ChatInputRecord
} from "../../../talk/composer/index.ts"
import type { FormPrompt } from "./prompt/FormPrompt.ts"
import { useMeetingItems } from "./useMeetingItems.ts"

/**
 * The composer's share of the prompt. Libraries and project are chosen in other fields, so a
 * report must not contain them.
 */
type Written = Pick<FormPrompt, "message" | "modelConfig">

export interface TaskPromptFieldProps {
  readonly ref: Ref<ChatInputHandle>
  /** What it holds at first. */
  readonly prompt: FormPrompt
  readonly onChange: (written: Written) => void
}

/**
 * Settings, model controls and slash commands all take this one value, so they agree with each
 * other.
 */
const productType = PRODUCT_TYPES.WORK

/** Where the task is written, as a message is. */
export function TaskPromptField({ ref, prompt, onChange }: TaskPromptFieldProps) {
  const t = useTranslations("Tasks.dialog")
  const settings = useChatInputSettings({
    productType,
    isTemporary: false,
    hasAttachmentUploader: false
  })
  // The form leaves the key out when no model is set, whereas the composer is given null.
  const { message, modelConfig = null } = prompt
  return (
    <ChatInput
      ref={ref}
      isPartOfForm
      label={t("prompt")}
      placeholder={t("prompt_placeholder")}
      defaultValues={{ message, modelConfig }}
      settings={settings}
      controls={<ModelControls productType={productType} />}
      onSubmit={() => false}
    >
      <SlashCommandMenu
        productType={productType}
        chatVisibility={VISIBILITIES.PRIVATE}
        ownItems={useMeetingItems()}
      />
      <ReportPrompt onChange={onChange} />
    </ChatInput>
  )
}

/** Tells the form around the composer what stands in it. */
function ReportPrompt({ onChange }: Pick<TaskPromptFieldProps, "onChange">) {
  // This is the composer's form, not the task's, so the component has to be rendered inside
  // ChatInput.
  const { subscribe } = useFormContext<ChatInputRecord>()
  const report = useEffectEvent(({ message, modelConfig }: ChatInputRecord) =>
    onChange({ message, ...(modelConfig && { modelConfig }) })
  )
  // Hears of changes, not of the starting values, which the task form already has. The effect
  // returns what subscribe returns, so the subscription ends on unmount.
  useEffect(
    () => subscribe({ formState: { values: true }, callback: ({ values }) => report(values) }),
    [subscribe]
  )
  return null
}
