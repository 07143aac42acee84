import { useImperativeHandle, useRef, type KeyboardEvent, type Ref } from "react"
import { cn, SivoBadge } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { EditorContent } from "../content/EditorContent.ts"
import { SuggestionItemPosition } from "./SuggestionItemPosition.tsx"

/** An answer that can be taken as it is. */
export interface SuggestedChoice {
  readonly id: string
  readonly label: string
  readonly description?: string | undefined
  readonly isRecommended?: boolean | undefined
  readonly isSelected?: boolean
  /** With what stands in the composer beside it. */
  readonly onSelect: (draft: EditorContent) => void
}

export interface SuggestedAction {
  readonly id: string
  readonly label: string
  readonly onSelect: () => void
}

export interface ChatInputSuggestionsProps {
  readonly ref?: Ref<ChatInputSuggestionsHandle>
  readonly label: string
  readonly choices: readonly SuggestedChoice[]
  readonly actions?: readonly SuggestedAction[]
  /** False for a moment after a question has appeared: a key that was meant for the last one is lost. */
  readonly canSelect: boolean
  readonly getDraft: () => EditorContent
  readonly onNavigateToInput: () => void
  /** Changes with the question. */
  readonly armingKey: string
  readonly scrollResetKey?: string
}

export interface ChatInputSuggestionsHandle {
  /** False when there is none. */
  readonly focusFirst: () => boolean
  readonly focusLast: () => boolean
}

type Option = Omit<SuggestedChoice, "onSelect"> & { readonly select: () => void }

const noActions: readonly SuggestedAction[] = []

/** Answers to choose from, by pointer, arrow keys or number. */
export function ChatInputSuggestions({
  ref,
  label,
  choices,
  actions = noActions,
  canSelect,
  getDraft,
  onNavigateToInput,
  armingKey,
  scrollResetKey = armingKey
}: ChatInputSuggestionsProps) {
  const t = useTranslations("Chat.chat_input")
  const list = useRef<HTMLDivElement>(null)
  const options: readonly Option[] = [
    ...choices.map((choice) => ({ ...choice, select: () => choice.onSelect(getDraft()) })),
    ...actions.map((action) => ({ ...action, select: action.onSelect }))
  ]
  const buttons = () => [...(list.current?.querySelectorAll("button") ?? [])]
  const focusOption = (index: number): boolean => {
    const button = buttons()[index]
    button?.focus({ preventScroll: true })
    button?.scrollIntoView({ block: "nearest" })
    return button !== undefined
  }
  // The same at each render: who keeps it as a state would be drawn again and again.
  useImperativeHandle(
    ref,
    () => ({
      focusFirst: () => focusOption(0),
      focusLast: () => focusOption(buttons().length - 1)
    }),
    []
  )
  const handleKeyDown = (event: KeyboardEvent) => {
    const { key, ctrlKey, metaKey, altKey, target } = event
    if (ctrlKey || metaKey || altKey) return
    const index = buttons().findIndex((button) => button === target)
    if (/^\d$/.test(key)) {
      const position = Number(key) || 10
      if (canSelect && position <= choices.length) options[position - 1]?.select()
      else if (canSelect && position === choices.length + 1) onNavigateToInput()
    } else if (key === "ArrowUp") {
      if (!focusOption(index - 1)) onNavigateToInput()
    } else if (key === "ArrowDown") {
      if (!focusOption(index + 1)) onNavigateToInput()
    } else if (canSelect || (key !== "Enter" && key !== " ")) {
      return
    }
    event.preventDefault()
    event.stopPropagation()
  }

  return (
    <div
      // Another question has another list: it begins at its top, and no option of it has the focus.
      key={`${armingKey} ${scrollResetKey}`}
      ref={(element) => {
        list.current = element
        return keepFocusedInView(element)
      }}
      role="group"
      aria-label={label}
      onKeyDown={handleKeyDown}
      className="max-h-[40vh] overflow-y-auto p-0.5"
    >
      <div className="grid gap-0.5">
        {options.map((option, index) => (
          <button
            key={option.id}
            type="button"
            aria-pressed={option.isSelected}
            aria-keyshortcuts={String(index + 1)}
            onClick={() => canSelect && option.select()}
            className={cn(
              "flex min-h-8 w-full items-start gap-2.5 rounded-control px-2 py-1.5 text-start text-ui-sm",
              "text-muted hover:bg-state-hover hover:text-default focus-visible:outline-offset-0",
              "aria-pressed:bg-state-brand aria-pressed:text-default"
            )}
          >
            <SuggestionItemPosition position={index + 1} />
            <span className="min-w-0 wrap-anywhere">
              <bdi>{option.label}</bdi>
              {option.isRecommended && (
                <SivoBadge color="green" className="ms-2">
                  {t("recommended")}
                </SivoBadge>
              )}
              {option.description && (
                <span className="block text-ui-xs text-subtle">
                  <bdi>{option.description}</bdi>
                </span>
              )}
            </span>
          </button>
        ))}
      </div>
    </div>
  )
}

/** The list and what stands in it may grow or shrink under the focused option. */
function keepFocusedInView(list: HTMLElement | null): (() => void) | undefined {
  if (!list) return undefined
  const observer = new ResizeObserver(() => {
    const focused = document.activeElement
    if (focused && list.contains(focused)) focused.scrollIntoView({ block: "nearest" })
    else list.scrollTo({ top: 0 })
  })
  observer.observe(list)
  if (list.firstElementChild) observer.observe(list.firstElementChild)
  return () => observer.disconnect()
}
