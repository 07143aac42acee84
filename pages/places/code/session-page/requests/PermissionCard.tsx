import { useMemo, useRef, useState } from "react"
import { z } from "zod"
import { boundedCommands, confirmationBoundary } from "#shared/desktop/keybindings/index.ts"
import { isRecord } from "#shared/helpers/values/isRecord.ts"
import type {
  CallbackAnswer,
  PermissionOption,
  PermissionRequest
} from "#shared/service/code/callbacks.ts"
import { IconShieldCheck, SivoButton, SivoInput } from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { SivoKeybindingBoundary } from "../../../../base/keybindings/index.ts"
import {
  ButtonCommand,
  InteractionCard,
  sendLettersToComposer,
  useCardFocus,
  useIsArmed
} from "../../../../talk/asking/index.ts"
import { useChatInput } from "../../../../talk/composer/index.ts"
import {
  FileChangeDetails,
  toFileOperationDisplay,
  type FileOperation
} from "../../../../talk/steps/index.ts"
import { useCodeSession } from "../../live-session/useCodeSession.ts"
import type { RequestAnswers } from "./PendingRequest.tsx"
import { useTrackRequestAnswer } from "./useTrackRequestAnswer.ts"

interface PermissionCardProps {
  readonly callbackId: string
  readonly request: PermissionRequest
  /** The answer is on its way. */
  readonly isSubmitting: boolean
  readonly onRespond: (response: { readonly result: RequestAnswers }) => Promise<unknown>
}

/** Asks before the agent does something: exactly what, and for how long the answer holds. */
export function PermissionCard({
  callbackId,
  request,
  isSubmitting,
  onRespond
}: PermissionCardProps) {
  const t = useTranslations("Code.session.request")
  const input = useChatInput()
  const card = useRef<HTMLElement>(null)
  useCardFocus(card)
  const isArmed = useIsArmed(callbackId)
  const track = useTrackRequestAnswer({ source: "session", sessionId: useCodeSession().sessionId })
  const [hasFailed, setHasFailed] = useState(false)
  /** The button that was pressed keeps the focus: it is busy, and not switched off. */
  const [chosen, setChosen] = useState<string | null>(null)
  const [reason, setReason] = useState("")

  const answer = async (result: CallbackAnswer, kind: string, button = kind): Promise<void> => {
    if (!isArmed || isSubmitting) return
    setChosen(button)
    setHasFailed(false)
    track.trackApprovalSubmitted(kind)
    try {
      await onRespond({ result: [[callbackId, result]] })
      track.trackDone("approval", true)
    } catch (error) {
      track.trackDone("approval", false)
      console.warn("Failed to answer a request of the agent", { error })
      setHasFailed(true)
    }
  }
  const deny = (option: PermissionOption | undefined) => {
    const words = reason.trim()
    return answer(
      words || !option ? { confirmed: false, ...(words && { reason: words }) } : toAnswer(option),
      "deny"
    )
  }
  const sendingOf = (button: string): Sending => ({
    isLoading: isSubmitting && chosen === button,
    isDisabled: isSubmitting && chosen !== button
  })
  const { effect, options, reason: why } = request
  const { summary, content } = effect.display
  const change = useMemo(() => readFileChange(effect), [effect])
  const exact = change?.uri ?? readCommand(effect) ?? content
  const file = change?.uri.split(/[\\/]/).at(-1) ?? ""
  const allowing = options.filter(({ kind }) => kind !== "deny")
  const denying = options.find(({ kind }) => kind === "deny")
  return (
    <SivoKeybindingBoundary asChild boundary={confirmationBoundary}>
      <InteractionCard
        ref={card}
        kind="permission"
        title={
          <bdi>{isKnownKind(effect.kind) ? t(`titles.${effect.kind}`, { file }) : summary}</bdi>
        }
        aside={<IconShieldCheck size={16} aria-hidden className="mt-0.5 text-muted" />}
        onKeyDown={(event) => {
          const isPress = event.key === "Enter" || event.key === " "
          // A button that has the focus is pressed itself, whatever the card's keys are.
          if (isPress && event.target !== event.currentTarget) event.stopPropagation()
          sendLettersToComposer(event, input.current)
        }}
      >
        {change ? (
          <FileChangeDetails operations={[toFileOperationDisplay(change)]} />
        ) : exact ? (
          <pre
            dir="ltr"
            className="max-h-52 overflow-y-auto font-mono text-code wrap-anywhere whitespace-pre-wrap"
          >
            {exact}
          </pre>
        ) : null}
        {!change && isKnownKind(effect.kind) && exact !== summary && (
          <p dir="auto" className="wrap-anywhere text-muted">
            {summary}
          </p>
        )}
        {why && (
          <p dir="auto" className="wrap-anywhere text-muted">
            {why}
          </p>
        )}
        {hasFailed && (
          <p role="alert" className="text-danger">
            {t("failed")}
          </p>
        )}
        <div className="mt-0.5 flex flex-wrap items-center gap-2">
          {allowing.map((option, place) => (
            <OptionButton
              key={option.optionId}
              option={option}
              isFirst={place === 0}
              {...sendingOf(option.optionId)}
              onChoose={() => void answer(toAnswer(option), option.kind, option.optionId)}
            />
          ))}
          <DenyButton {...sendingOf("deny")} onDeny={() => void deny(denying)} />
          <SivoInput
            value={reason}
            aria-label={t("reason")}
            placeholder={t("reason")}
            readOnly={isSubmitting}
            onChange={({ target }) => setReason(target.value)}
            onKeyDown={(event) => {
              if (event.key !== "Enter" || event.nativeEvent.isComposing) return
              event.preventDefault()
              if (reason.trim() && !event.repeat) void deny(denying)
            }}
            className="min-w-32 flex-1 basis-32"
          />
        </div>
      </InteractionCard>
    </SivoKeybindingBoundary>
  )
}

interface Sending {
  readonly isLoading: boolean
  readonly isDisabled: boolean
}

interface OptionButtonProps extends Sending {
  readonly option: PermissionOption
  readonly isFirst: boolean
  readonly onChoose: () => void
}

/** One way to allow it. What would be allowed from then on is said before it is pressed. */
function OptionButton({ option, isFirst, onChoose, ...sending }: OptionButtonProps) {
  const t = useTranslations("Code.session.request")
  const [button, setButton] = useState<HTMLElement | null>(null)
  const { kind, label, scopeLabel, grantScopes = [] } = option
  const scope = scopeLabel ?? grantScopes.map(({ subject, kind: of }) => subject ?? of).join(", ")
  return (
    <SivoButton
      ref={setButton}
      variant={isFirst ? "primary" : "secondary"}
      {...sending}
      title={scope || undefined}
      onClick={onChoose}
    >
      {kind === "allow_once" || kind === "allow_session" || kind === "allow_persistent"
        ? t(`options.${kind}`)
        : label}
      {isFirst && <ButtonCommand command={boundedCommands.approve} button={button} />}
    </SivoButton>
  )
}

interface DenyButtonProps extends Sending {
  readonly onDeny: () => void
}

function DenyButton({ onDeny, ...sending }: DenyButtonProps) {
  const t = useTranslations("Code.session.request")
  const [button, setButton] = useState<HTMLElement | null>(null)
  return (
    <SivoButton ref={setButton} variant="ghost" {...sending} onClick={onDeny}>
      {t("options.deny")}
      <ButtonCommand command={boundedCommands.decline} button={button} />
    </SivoButton>
  )
}

const toAnswer = ({ optionId }: PermissionOption): CallbackAnswer => ({ optionId })

const knownKinds = {
  shell: true,
  file_read: true,
  file_write: true,
  file_edit: true,
  web_fetch: true,
  subagent: true
} as const
const isKnownKind = (kind: string): kind is keyof typeof knownKinds =>
  Object.hasOwn(knownKinds, kind)

const FileChangeSchema = z.object({
  filePath: z.string(),
  changes: z.array(z.object({ oldString: z.string(), newString: z.string() })).optional(),
  content: z.string().optional()
})

/** What would become of a file. */
function readFileChange({ kind, detail }: PermissionRequest["effect"]): FileOperation | undefined {
  const change = FileChangeSchema.safeParse(detail).data
  if (!change || (kind !== "file_edit" && kind !== "file_write")) return undefined
  const { filePath: uri, content, changes = [] } = change
  if (content !== undefined) return { type: "create", uri, content }
  const blocks = changes.map(({ oldString, newString }) => ({
    search: oldString,
    replace: newString
  }))
  return { type: "replace", uri, blocks, fileContentBefore: "" }
}

/** What would be run, read or written, word by word. */
function readCommand({ detail }: PermissionRequest["effect"]): string | undefined {
  if (!isRecord(detail)) return undefined
  const exact = detail["command"] ?? detail["filePath"] ?? detail["url"] ?? detail["task"]
  return typeof exact === "string" ? exact : undefined
}
