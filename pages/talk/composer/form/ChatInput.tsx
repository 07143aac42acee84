/*
 * Renders the message composer and ties its parts to one `ChatComposer`, which lives as long as
 * the component. The form holds the values, the composer acts on them, and the parts below reach
 * both through context. Props flow into the composer after each render with `setOptions`; the page
 * around reaches it through `ref`. A submit runs from the form element to `composer.handleSubmit`,
 * while a press that `MessageField` holds back sets `isHeldBack`, which `SendWaits` is given and
 * clears again with `onOver`.
 */
import {
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
  type MouseEvent,
  type ReactNode,
  type Ref
} from "react"
import { useFormState, useWatch } from "react-hook-form"
import { useSivoForm } from "../../../base/design-system/index.ts"
import { useDesktop } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { getFileId, type ChatInputFile } from "../input-data/ChatInputFile.ts"
import { FORM_DEFAULT_VALUES, type ChatInputRecord } from "../input-data/ChatInputRecord.ts"
import { ChatInputNotifications, type ChatInputNotice } from "../settings/ChatInputNotification.tsx"
import { CHAT_INPUT_SETTINGS, isSettingWrite } from "../settings/ChatInputSettings.ts"
import {
  ChatInputSuggestions,
  type ChatInputSuggestionsProps
} from "../suggestions/ChatInputSuggestions.tsx"
import { LateVoiceInput } from "../voice/lateVoiceInput.ts"
import { AttachButton } from "./AttachButton.tsx"
import { AttachedFiles } from "./AttachedFiles.tsx"
import { ChatComposer, type ChatComposerOptions } from "./ChatComposer.ts"
import { ChatInputAnnotations } from "./ChatInputAnnotations.tsx"
import { ChatInputBar, type ChatInputBarProps } from "./ChatInputBar.tsx"
import {
  ChatInputContext,
  ChatInputSurroundingsContext,
  useIsListening
} from "./ChatInputContext.ts"
import { ChatInputFormProvider } from "./ChatInputFormProvider.tsx"
import type { ChatInputHandle } from "./ChatInputHandle.ts"
import { ChatInputQuote } from "./ChatInputQuote.tsx"
import { chatInputSchema } from "./chatInputSchema.ts"
import { ChosenItems } from "./ChosenItems.tsx"
import { collectFieldErrorsDeep } from "./collectFieldErrorsDeep.ts"
import {
  IntegrationsProviderInternal,
  type IntegrationsProviderInternalProps
} from "./IntegrationsProviderInternal.tsx"
import { isFieldInUse, isOverlayInUse } from "./isOverlayInUse.ts"
import { MessageField } from "./MessageField.tsx"
import { SendWaits } from "./SendWaits.tsx"
import { StopButton, SubmitButton } from "./SubmitButton.tsx"
import { useChatInputThinkModeNotification } from "./useChatInputThinkModeNotification.tsx"

/**
 * The composer's options are optional here since `ChatInput` fills in the ones it needs;
 * `onSubmit` is declared again to make it required.
 */
export interface ChatInputProps
  extends
    Partial<Omit<ChatComposerOptions, "defaultValues">>,
    Pick<IntegrationsProviderInternalProps, "saveIntegrations"> {
  readonly ref?: Ref<ChatInputHandle>
  readonly onSubmit: ChatComposerOptions["onSubmit"]
  /** What the composer begins with. Later values go through its handle. */
  readonly defaultValues?: Partial<ChatInputRecord>
  /** Names the field where it takes no message. */
  readonly label?: string
  readonly placeholder?: string
  readonly hasAutoFocus?: boolean
  /** For whoever reads each character, such as an agent that codes. */
  readonly isPlainText?: boolean
  /** Where the draft stands if the composer begins with something. */
  readonly draftMode?: "before" | "instead"
  readonly layout?: ChatInputBarProps["layout"]
  /** The service has been asked to end the answer. */
  readonly isStopping?: boolean
  /** A message can be sent while an answer is still on its way. */
  readonly canSendMeanwhile?: boolean
  readonly submitsOnEnter?: boolean
  readonly leavesModEnterToCommands?: boolean
  /** A form around it sends what stands here, and the composer has no button for it. */
  readonly isPartOfForm?: boolean
  readonly notifications?: readonly ChatInputNotice[]
  /** Checks and uploads files, and reports them with `setFiles`. Without it none can be attached. */
  readonly onFiles?: (files: readonly File[], origin: "picker" | "paste" | "drop") => void
  /**
   * Reaches the picker alone. Pasted and dropped files come to `onFiles` without this filter.
   */
  readonly acceptedFiles?: string
  /** Answers that can be taken as they are. */
  readonly suggestions?: Omit<ChatInputSuggestionsProps, "ref" | "getDraft" | "onNavigateToInput">
  /** More controls at the start of the bar, after the one that attaches files. */
  readonly tools?: ReactNode
  /** More controls at the end of the bar, before the button that sends. */
  readonly controls?: ReactNode
  /** Lists and bars that work on the text. */
  readonly children?: ReactNode
}

/**
 * One shared array, so that the default is the same object at each render.
 */
const noNotifications: readonly ChatInputNotice[] = []

/** The composer: a message with everything that goes with it. As wide as its container. */
export function ChatInput({
  ref,
  defaultValues,
  label,
  placeholder,
  hasAutoFocus = false,
  isPlainText = false,
  draftMode = "before",
  layout = "default",
  isStopping = false,
  canSendMeanwhile = false,
  isPartOfForm = false,
  submitsOnEnter = !isPartOfForm,
  leavesModEnterToCommands = false,
  notifications = noNotifications,
  onFiles,
  acceptedFiles,
  suggestions,
  saveIntegrations,
  tools,
  controls,
  children,
  ...given
}: ChatInputProps) {
  const t = useTranslations("Chat.chat_input")
  // Kept from the first render: form and field start from the same values, and a later
  // `defaultValues` changes neither. Spreading over the defaults fills each field the caller
  // leaves out.
  const [initialValues] = useState(() => ({ ...FORM_DEFAULT_VALUES, ...defaultValues }))
  const form = useSivoForm<ChatInputRecord>({
    schema: chatInputSchema,
    defaultValues: initialValues
  })
  // The order of the spreads counts: what the caller gives wins over the first three. Stopping is
  // taken as possible when there is a handler for it, unless `canStopGeneration` says otherwise.
  const options: ChatComposerOptions = {
    settings: CHAT_INPUT_SETTINGS,
    isGenerating: false,
    canStopGeneration: given.onStopGenerating !== undefined,
    ...given,
    defaultValues: { ...FORM_DEFAULT_VALUES, ...defaultValues }
  }
  const { draft, settings, isGenerating, onStopGenerating } = options
  const canStop = isGenerating && onStopGenerating !== undefined
  // With an answer under way and a handler to stop it, sending is off unless `canSendMeanwhile` is
  // set, and then both are possible. Without a handler `canStop` is false, so sending stays on
  // even while `isGenerating` is true.
  const canSend = !canStop || canSendMeanwhile
  const [composer] = useState(() => new ChatComposer(form, options))
  // Has no dependency list because the composer outlives each render and would otherwise go on
  // with old callbacks and settings. It stands before the draft's effect, so the options are
  // current when a draft is attached.
  useLayoutEffect(() => composer.setOptions(options))
  useImperativeHandle(ref, () => composer, [composer])
  // What `attach` returns becomes the cleanup, run before another draft or mode is attached and
  // when the component goes.
  useLayoutEffect(() => draft?.attach(composer, draftMode), [draft, draftMode, composer])
  // Appearing must not take the keys from someone who is already typing elsewhere or has an
  // overlay open.
  useEffect(() => {
    if (hasAutoFocus && !isOverlayInUse() && !isFieldInUse()) composer.focus("end")
  }, [hasAutoFocus, composer])
  const isSignedOut = options.redirectToAuthWithPrompt !== undefined
  // Keeps the context value the same object until one of the two changes, so that a render of the
  // composer alone does not render each reader of the context.
  const surroundings = useMemo(() => ({ settings, isSignedOut }), [settings, isSignedOut])
  // `control` is passed by hand because the form's provider begins only below this component. Only
  // `mode` is watched, so through this hook a change to another field does not render the whole
  // composer.
  const thinkModeNotice = useChatInputThinkModeNotification({
    mode: useWatch({ control: form.control, name: "mode" }),
    canSendThinkMode: !isSignedOut,
    disableThinkMode: () => composer.setValues({ mode: "fast" })
  })
  // Shared by `MessageField` and `SubmitButton`. It is null while no button is shown, as during an
  // answer that blocks sending or inside another form.
  const submitButton = useRef<HTMLButtonElement>(null)
  const [isHeldBack, setIsHeldBack] = useState(false)
  const { isDesktop } = useDesktop()
  const isListening = useIsListening(composer)
  // One decision for all ways in: without write access there is neither a button nor a handler for
  // paste and drop.
  const addFiles = isSettingWrite(settings.fileUpload) ? onFiles : undefined
  // The focus goes to the text because the control that was pressed disappears with its file.
  const removeFile = (removed: ChatInputFile) => {
    composer.removeFile(getFileId(removed))
    composer.focus()
  }
  return (
    <ChatInputContext value={composer}>
      <ChatInputSurroundingsContext value={surroundings}>
        <ChatInputFormProvider form={form} handleSubmit={composer.handleSubmit}>
          <IntegrationsProviderInternal saveIntegrations={saveIntegrations}>
            <div
              data-composer={isGenerating ? "answered" : "idle"}
              {...(hasAutoFocus && { "data-page-field": "" })}
              onMouseDown={(event) => focusFieldFromAround(event, composer)}
              className="rounded-dialog bg-card p-2 shadow-card ring-1 ring-control focus-within:ring-focus"
            >
              <ChatInputNotifications
                notifications={
                  thinkModeNotice ? [...notifications, thinkModeNotice] : notifications
                }
              />
              <ChatInputQuote />
              <ChatInputAnnotations />
              <AttachedFiles onRemove={removeFile} />
              <ChatInputBar
                layout={isListening && layout === "default" ? "recording" : layout}
                field={
                  <MessageField
                    label={label ?? t("message")}
                    placeholder={isListening ? t("listening") : (placeholder ?? t("placeholder"))}
                    isPlainText={isPlainText}
                    initialContent={initialValues.message}
                    submitsOnEnter={submitsOnEnter}
                    leavesModEnterToCommands={leavesModEnterToCommands}
                    submitButton={submitButton}
                    onHeldBack={() => setIsHeldBack(true)}
                    {...(addFiles && { onFiles: addFiles })}
                  >
                    {children}
                  </MessageField>
                }
                tools={
                  <BesideVoice isListening={isListening}>
                    {addFiles && (
                      <AttachButton
                        accept={acceptedFiles}
                        onFiles={(files) => addFiles(files, "picker")}
                        onBeforeDialog={() => composer.focus()}
                      />
                    )}
                    {tools}
                    <ChosenItems />
                  </BesideVoice>
                }
                actions={
                  <>
                    <BesideVoice isListening={isListening}>{controls}</BesideVoice>
                    {isDesktop && <LateVoiceInput composer={composer} isSignedOut={isSignedOut} />}
                    {canStop && (
                      <StopButton
                        isStopping={isStopping}
                        onStopGenerating={() => {
                          // The button goes with the answer, and would take the focus along.
                          composer.focus()
                          onStopGenerating()
                        }}
                      />
                    )}
                    {canSend && !isPartOfForm && <SubmitButton ref={submitButton} />}
                  </>
                }
              />
              <Errors />
              <SendWaits
                isGenerating={!canSend}
                wasTried={isHeldBack}
                onOver={() => setIsHeldBack(false)}
              />
              {suggestions && (
                <div className="mt-2 border-t border-default pt-2">
                  <ChatInputSuggestions
                    {...suggestions}
                    ref={composer.setSuggestions}
                    getDraft={() => composer.getValues().message}
                    onNavigateToInput={composer.focus}
                  />
                </div>
              )}
            </div>
          </IntegrationsProviderInternal>
        </ChatInputFormProvider>
      </ChatInputSurroundingsContext>
    </ChatInputContext>
  )
}

/** Gives its place to what shows a voice, and keeps its state. */
const BesideVoice = ({
  isListening,
  children
}: {
  /**
   * `hidden` takes the children off the page but leaves them mounted; `contents` gives the wrapper
   * no box, so they line up in the bar as if it were not there.
   */
  readonly isListening: boolean
  readonly children: ReactNode
}) => <div className={isListening ? "hidden" : "contents"}>{children}</div>

/**
 * Needs the form's provider around it, since `useFormState` gets no `control`. The live region
 * stays mounted while it is empty, so that a message added later can be announced. Each error's
 * message is a translation key, not finished text.
 */
function Errors() {
  const t = useTranslations("Chat.chat_input")
  const { errors } = useFormState<ChatInputRecord>()
  return (
    <div aria-live="polite">
      {collectFieldErrorsDeep(errors).map(({ message }) => (
        <p key={message} className="px-4 pt-1.5 text-ui-sm text-danger">
          {t(message)}
        </p>
      ))}
    </div>
  )
}

/** A press beside the text is meant for the text. */
function focusFieldFromAround(event: MouseEvent<HTMLElement>, composer: ChatComposer): void {
  const { target } = event
  // React events also rise from portals, such as a menu, whose elements lie outside this box in
  // the page. `contains` leaves those presses alone.
  const isOwn = target instanceof Element && event.currentTarget.contains(target)
  if (!isOwn || target.closest("button, a, input, [contenteditable], [role=textbox], li")) return
  // The browser's default for a press would move the focus away again after this handler, or start
  // a selection.
  event.preventDefault()
  composer.focus()
}
