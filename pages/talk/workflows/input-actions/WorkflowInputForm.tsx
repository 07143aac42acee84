import { use, useId, useMemo, useRef, type RefObject } from "react"
import { type JsonSchema, isRecord } from "#shared/helpers/json-schema/index.ts"
import { VISIBILITIES } from "#shared/records/chat/index.ts"
import { SivoTypographyH3, SivoTypographyP } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  formEntriesSchema,
  sendLettersToComposer,
  useAnswerDraft,
  useCardFocus,
  UniversalInputForm,
  type FieldOption,
  type FormAction
} from "../../asking/index.ts"
import { useChatInput } from "../../composer/index.ts"
import { TalkHostContext } from "../../host/index.ts"
import { InlineUserInputContainer } from "../../message-parts/index.ts"
import { WorkflowStatusItem } from "../items/WorkflowStatusItem.tsx"
import { useWorkflowRun } from "../run/WorkflowRunContext.ts"
import { getInputChoice, type InputChoice } from "./getInputChoice.ts"
import { DECLINE_OPTION_VALUE } from "./getValidateDenyOptions.ts"

/** What both forms of a run are given. */
export interface WorkflowInputProps {
  /** JSON paths of what nobody has to see. */
  readonly hiddenFields: readonly string[] | undefined
  readonly schema: JsonSchema
  readonly defaultValue: unknown
  /** The run has taken the answer: it can only be read. */
  readonly inputValidated: boolean
}

interface WorkflowInputFormProps extends WorkflowInputProps {
  /** For a schema that does not say itself what it is about. */
  readonly title: string
  /** What of the run it answers. */
  readonly asked: string
  readonly submitLabel: string
  readonly onSubmit: (value: unknown) => Promise<void>
}

/** Asks for something that a run needs. */
export function WorkflowInputForm({
  schema,
  hiddenFields,
  defaultValue,
  inputValidated,
  title,
  asked,
  submitLabel,
  onSubmit
}: WorkflowInputFormProps) {
  const t = useTranslations("Chat.workflow.input")
  const { isReadOnly, name } = useWorkflowRun()
  const draft = useAnswerDraft(
    `workflow ${name} ${asked}`,
    formEntriesSchema,
    use(TalkHostContext)?.messages[0]?.visibility === VISIBILITIES.INCOGNITO
  )
  const titleId = useId()
  const section = useRef<HTMLElement>(null)
  const input = useChatInput()
  const choice = useMemo(() => getInputChoice(schema), [schema])
  const allHidden = useMemo(
    () => [...(hiddenFields ?? []), ...(choice ? [`$[${JSON.stringify(choice.name)}]`] : [])],
    [hiddenFields, choice]
  )
  if (isReadOnly && !inputValidated) return null
  const isDeclined =
    choice && isRecord(defaultValue) && defaultValue[choice.name] === DECLINE_OPTION_VALUE
  const { description } = schema
  return (
    // Its text stands on the edge of the answer's.
    <InlineUserInputContainer className="-ms-hang mb-0 has-[>:focus]:ring-focus w-[calc(100%+2*var(--hang))] px-hang md:w-[calc(66%+2*var(--hang))]">
      <section
        ref={section}
        tabIndex={-1}
        aria-labelledby={titleId}
        onKeyDown={(event) => {
          if (event.target === event.currentTarget) sendLettersToComposer(event, input.current)
        }}
        className="grid grid-cols-1 gap-3.5 wrap-anywhere outline-none"
      >
        <header className="grid grid-cols-1 gap-1">
          <SivoTypographyH3 id={titleId} size="default" weight="semibold">
            {getSpokenTitle(schema) ?? title}
          </SivoTypographyH3>
          {typeof description === "string" && (
            <SivoTypographyP size="sm" variant="muted" className="whitespace-pre-line">
              {description}
            </SivoTypographyP>
          )}
        </header>
        {choice && inputValidated && (
          <WorkflowStatusItem
            status={isDeclined ? "failed" : "done"}
            title={isDeclined ? t("declined") : t("accepted")}
          />
        )}
        {draft.isLoaded && (
          <UniversalInputForm
            schema={schema}
            defaultValue={defaultValue}
            hiddenFields={allHidden}
            isReadOnly={inputValidated}
            actions={
              choice
                ? getChoiceActions(choice, t("accept"), t("decline"))
                : [{ label: submitLabel }]
            }
            onSubmit={onSubmit}
            draft={draft}
          />
        )}
      </section>
      {/* Behind the section: that must be there first. */}
      {!inputValidated && <TakesFocus section={section} />}
    </InlineUserInputContainer>
  )
}

/** From whoever writes nothing, until there is an answer. The keyboard then finds the fields at once. */
function TakesFocus({ section }: { readonly section: RefObject<HTMLElement | null> }) {
  useCardFocus(section)
  return null
}

/** A button for each answer. Options without a name of their own get the usual ones. */
function getChoiceActions(
  { name, validateOption, declineOption }: InputChoice,
  acceptLabel: string,
  declineLabel: string
): readonly FormAction[] {
  const toAction = ({ label, value }: FieldOption, usualLabel: string): FormAction => ({
    label: label === value ? usualLabel : label,
    value: { [name]: value }
  })
  const accept = toAction(validateOption, acceptLabel)
  return declineOption ? [accept, toAction(declineOption, declineLabel)] : [accept]
}

/** Some titles are names of code, such as "OpenDayInput". */
function getSpokenTitle({ title }: JsonSchema): string | undefined {
  return typeof title === "string" && title.trim().includes(" ") ? title : undefined
}
