/*
 * Renders the model menu of the composer, with efforts, the use of the context window and an item
 * to compact the conversation. What is selected belongs to the caller: it comes in through
 * ModelSelection, and a click goes back out through its callbacks. In between, choose decides
 * whether a click changes the effort or the model, and reports model changes to telemetry. The
 * smaller components are exported too, so that other menus can be put together from the same rows.
 */
import { TrackingEventName } from "#shared/desktop/telemetry/index.ts"
import {
  IconArrowsReduceDiagonal,
  SivoButton,
  SivoButtonTailIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSub,
  SivoDropdownMenuSubContent,
  SivoDropdownMenuSubTrigger,
  SivoDropdownMenuTrigger,
  SivoDropdownMenuTriggerChevronIcon
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  useCodeTelemetry,
  type CodeTelemetryContext
} from "../../../service/code-procedures/index.ts"
import {
  ModelPickerHeading,
  ModelPickerSelectedCheck,
  ModelPickerSeparator,
  ReasoningEffortLabel
} from "../../../talk/composer/index.ts"
import { DEFAULT_SESSION_CONFIG_MODEL_ID, type ModelOption } from "./modelChoice.ts"

/**
 * Holds no state of its own. A choice shows once the caller passes new values after one of the two
 * callbacks.
 */
export interface ModelSelection {
  readonly models: readonly ModelOption[]
  readonly selectedModel: ModelOption | undefined
  readonly selectedReasoningEffort: string | undefined
  /**
   * The effort is left out when a model was picked from a plain item, and the caller then has to
   * settle on one.
   */
  readonly onSelectModel: (modelId: string, reasoningEffort?: string) => void
  readonly onSelectReasoningEffort: (reasoningEffort: string) => void
}

export interface ContextWindow {
  /** Null until somebody has counted. */
  readonly usedTokens: number | null
  readonly sizeTokens: number
}

/**
 * isReady false keeps the item visible but disabled. To leave it out altogether, pass no action.
 */
export interface CompactAction {
  readonly isReady: boolean
  readonly onCompact: () => void
}

/**
 * The rows for the context window and for compacting appear only if their props are given.
 */
export interface ComposerModelControlsProps {
  readonly selection: ModelSelection
  readonly telemetryContext: CodeTelemetryContext
  readonly contextWindow?: ContextWindow | undefined
  readonly compactAction?: CompactAction | undefined
  readonly isDisabled?: boolean
  /** Whoever has chosen something writes on. */
  readonly onCloseAutoFocus?: (event: Event) => void
}

/** Which model works, how much it thinks, and how much of the conversation it still has in mind. */
export function ComposerModelControls({
  selection,
  telemetryContext,
  contextWindow,
  compactAction,
  isDisabled = false,
  onCloseAutoFocus
}: ComposerModelControlsProps) {
  const t = useTranslations("Code.model_selector")
  const { trackCodeEvent } = useCodeTelemetry(telemetryContext)
  const { models, selectedModel, selectedReasoningEffort } = selection
  // Has to stay below the hooks, which React needs in the same order on each render, including
  // those without a model.
  if (!selectedModel) return null

  // Called by both kinds of menu item. With "large" selected, its effort "high" goes to
  // onSelectReasoningEffort alone, while "high" under another model goes to onSelectModel together
  // with the id of that model.
  const choose = (model: ModelOption, reasoningEffort?: string): void => {
    const { id, reasoningEfforts } = model
    if (id === selectedModel.id && reasoningEffort !== undefined) {
      selection.onSelectReasoningEffort(reasoningEffort)
      return
    }
    // Names the model before and after, so it belongs to the path that calls onSelectModel; a mere
    // change of effort has returned above.
    trackCodeEvent(TrackingEventName.OSKA_MODEL_SELECTED, {
      model: id,
      previous_model: selectedModel.id
    })
    // An effort is reported as chosen only where there was more than one to choose from.
    if (reasoningEffort !== undefined && reasoningEfforts.length > 1) {
      trackCodeEvent(TrackingEventName.OSKA_REASONING_EFFORT_SELECTED, {
        model: id,
        reasoning_effort: reasoningEffort
      })
    }
    selection.onSelectModel(id, reasoningEffort)
  }

  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton variant="ghost" isDisabled={isDisabled} className="min-w-0 shrink">
          {/* For who hears "Steady" alone. */}
          <span className="sr-only">{t("heading")}: </span>
          <span className="truncate">
            <ModelName model={selectedModel} />
          </span>
          {selectedReasoningEffort !== undefined && (
            <span className="truncate text-subtle @max-xs/chat-input-row:hidden">
              <ReasoningEffortLabel effort={selectedReasoningEffort} />
            </span>
          )}
          <SivoButtonTailIcon icon={SivoDropdownMenuTriggerChevronIcon} />
        </SivoButton>
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent align="end" {...(onCloseAutoFocus && { onCloseAutoFocus })}>
        <ModelPickerHeading>{t("heading")}</ModelPickerHeading>
        {models.map((model) => {
          // Decides about the check mark here and, further down, whether the submenu marks an
          // effort. The other models get undefined, so none of their efforts looks chosen.
          const isSelected = model.id === selectedModel.id
          const label = (
            <span className="flex items-center gap-2">
              <span className="min-w-0 flex-1 truncate">
                <ModelName model={model} />
              </span>
              {isSelected && <SelectedCheck />}
            </span>
          )
          // Three efforts such as low, medium and high open a submenu, and the model is taken by
          // picking one of them. With one effort or none there is nothing to ask, so a click takes
          // the model at once and passes no effort.
          return model.reasoningEfforts.length > 1 ? (
            <SivoDropdownMenuSub key={model.id}>
              <SivoDropdownMenuSubTrigger>{label}</SivoDropdownMenuSubTrigger>
              <SivoDropdownMenuSubContent>
                <ReasoningEffortItems
                  reasoningEfforts={model.reasoningEfforts}
                  checkedReasoningEffort={isSelected ? selectedReasoningEffort : undefined}
                  onSelect={(effort) => choose(model, effort)}
                />
              </SivoDropdownMenuSubContent>
            </SivoDropdownMenuSub>
          ) : (
            <SivoDropdownMenuItem key={model.id} onSelect={() => choose(model)}>
              {label}
            </SivoDropdownMenuItem>
          )
        })}
        {compactAction && <ContextWindowCompactItem action={compactAction} />}
        {contextWindow && <ContextWindowUsage gauge={contextWindow} />}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}

/**
 * The default id stands for no particular model, so it gets a translated name instead of the label
 * in the catalogue.
 */
export function ModelName({ model }: { readonly model: Pick<ModelOption, "id" | "label"> }) {
  const t = useTranslations("Code.model_selector")
  return model.id === DEFAULT_SESSION_CONFIG_MODEL_ID ? t("default") : model.label
}

export interface ReasoningEffortItemsProps {
  readonly reasoningEfforts: readonly string[]
  readonly checkedReasoningEffort: string | undefined
  readonly onSelect: (reasoningEffort: string) => void
}

/**
 * Returns a bare array without a wrapper, so the items sit directly in the menu around them. The
 * effort serves as key and therefore has to be unique within the list.
 */
export const ReasoningEffortItems = ({
  reasoningEfforts,
  checkedReasoningEffort,
  onSelect
}: ReasoningEffortItemsProps) =>
  reasoningEfforts.map((effort) => (
    <SivoDropdownMenuItem key={effort} onSelect={() => onSelect(effort)}>
      <span className="flex items-center gap-2">
        <span className="flex-1">
          <ReasoningEffortLabel effort={effort} />
        </span>
        {effort === checkedReasoningEffort && <SelectedCheck />}
      </span>
    </SivoDropdownMenuItem>
  ))

/**
 * The label puts the choice into words for those who can't see the mark.
 */
export function SelectedCheck() {
  const t = useTranslations("Code.model_selector")
  return <ModelPickerSelectedCheck label={t("selected")} />
}

/**
 * With 84,000 of 200,000 tokens used the ratio is 0.42, and the translation decides how it is
 * written. A size of 0 gives the ratio 0, since a division would yield NaN or Infinity.
 */
export function ContextWindowUsage({ gauge }: { readonly gauge: ContextWindow }) {
  const t = useTranslations("Code.session.context_window")
  const { usedTokens: used, sizeTokens: size } = gauge
  // Null means not counted yet, which differs from 0: a count of 0 is shown.
  if (used === null) return null
  return (
    <p className="px-2 py-1 text-ui-xs text-subtle tabular-nums">
      {t("usage", { used, size, ratio: size > 0 ? used / size : 0 })}
    </p>
  )
}

/**
 * Brings its own separator, so that no stray line is left in the menu when there is no compact
 * action.
 */
export function ContextWindowCompactItem({ action }: { readonly action: CompactAction }) {
  const t = useTranslations("Code.session.context_window")
  return (
    <>
      <ModelPickerSeparator />
      <SivoDropdownMenuItem
        icon={IconArrowsReduceDiagonal}
        disabled={!action.isReady}
        onSelect={action.onCompact}
      >
        {t("compact_now")}
      </SivoDropdownMenuItem>
    </>
  )
}
