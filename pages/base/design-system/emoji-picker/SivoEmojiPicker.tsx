/*
 * Draws an emoji picker around the frimousse engine: tabs on top, then the search, the list and a
 * footer with the active emoji and the skin tone. The chosen tab decides what the resolver gives
 * the engine, and another tab or another set of the organization mounts the engine anew. The tab
 * and the loaded data are held outside the engine, so they outlast that. An emoji of the
 * organization passes through the engine as text such as ":ost:" and becomes an image only when it
 * is drawn.
 */
import {
  EmojiPicker,
  type Emoji,
  type EmojiDataResolver,
  type EmojiPickerListCategoryHeaderProps,
  type EmojiPickerListEmojiProps,
  type EmojiPickerListRowProps
} from "frimousse"
import { createContext, useContext, useEffect, useMemo, useState, type Ref } from "react"
import { IconMagnifier } from "../icons/actions.tsx"
import { IconFaceSmile, IconUser } from "../icons/conversation.ts"
import type { IconComponent } from "../icons/IconComponent.ts"
import { IconFlag7 } from "../icons/marks.tsx"
import {
  IconBasketball,
  IconForkKnife,
  IconLeaf,
  IconLightbulb,
  IconPlane,
  IconSparkle
} from "../icons/objects.tsx"
import { IconHashtag } from "../icons/text.ts"
import { cn } from "../kit/cn.ts"
import { SivoLoader } from "../loading/SivoLoader.tsx"
import { SivoTextsContext, useUiTranslations } from "../texts/useUiTranslations.ts"
import { createMergedRef } from "./createMergedRef.ts"
import { createBaseDataCache, createTabResolver } from "./createTabResolver.ts"
import {
  EMPTY_PREPARED_CUSTOM_CATEGORIES,
  type PreparedCustomCategories
} from "./customEmojiCategories.ts"
import {
  UNICODE_EMOJI_CATEGORY_ORDERS,
  type EmojiTab,
  type UnicodeCategoryIndex
} from "./emojiTabs.ts"
import { resolveBundledEmojiData } from "./localEmojiData.ts"

/**
 * Keyed by category index, which skips 2. The Record covers the whole union, so an index added to
 * UnicodeCategoryIndex does not compile until it has an icon here.
 */
const UNICODE_CATEGORY_ICONS: Readonly<Record<UnicodeCategoryIndex, IconComponent>> = {
  0: IconFaceSmile,
  1: IconUser,
  3: IconLeaf,
  4: IconForkKnife,
  5: IconPlane,
  6: IconBasketball,
  7: IconLightbulb,
  8: IconHashtag,
  9: IconFlag7
}

/**
 * Has to match the `size-9` of EmojiButton, which is 36 px in Tailwind's default scale. useColumns
 * divides by it, so with another size the rows would overflow or leave a gap.
 */
const EMOJI_SIZE_PX = 36

/**
 * The engine draws the cells itself and knows nothing of this map, so EmojiPicture gets it through
 * context.
 */
const CustomEmojisContext = createContext(EMPTY_PREPARED_CUSTOM_CATEGORIES.emojiMap)

export interface SivoEmojiPickerProps {
  /** An emoji of the organization comes as its short name between colons. */
  readonly onEmojiSelect: (emoji: Emoji) => void
  /**
   * A set with another cacheKey mounts the engine anew, which also drops what was typed in the
   * search.
   */
  readonly preparedCustom?: PreparedCustomCategories | undefined
  /** Where the emojis come from, in place of those that the app brings. */
  readonly baseResolver?: EmojiDataResolver | undefined
  /**
   * Goes to the base resolver as its `emojibaseUrl`, and is part of the cache key, so data from
   * another address is kept apart.
   */
  readonly emojiDataUrl?: string | undefined
  /** Gets the list that scrolls. */
  readonly viewportRef?: Ref<HTMLDivElement> | undefined
  readonly className?: string | undefined
}

export function SivoEmojiPicker({
  onEmojiSelect,
  preparedCustom = EMPTY_PREPARED_CUSTOM_CATEGORIES,
  baseResolver = resolveBundledEmojiData,
  emojiDataUrl,
  viewportRef,
  className
}: SivoEmojiPickerProps) {
  const t = useUiTranslations("Ui.components.emojiPicker")
  const { locale } = useContext(SivoTextsContext)
  // Has to live outside the keyed Root below: made inside it, the cache would be lost with each
  // change of tab.
  const [cache] = useState(createBaseDataCache)
  const [tab, setTab] = useState<EmojiTab>({ kind: "all" })
  // The set may change while one of its tabs is open. `tab` itself stays as it was, so its
  // category is shown again if it comes back.
  const isGone = tab.kind === "custom" && !preparedCustom.byId.has(tab.categoryId)
  // Memoized because a fresh `{ kind: "all" }` on each render would make a new resolver each time.
  const effectiveTab: EmojiTab = useMemo(() => (isGone ? { kind: "all" } : tab), [isGone, tab])
  const resolveEmojiData = useMemo(
    () =>
      createTabResolver({ cache, baseResolver, emojiDataUrl, preparedCustom, tab: effectiveTab }),
    [cache, baseResolver, emojiDataUrl, preparedCustom, effectiveTab]
  )
  // State and not a ref: the keyed Root makes a new viewport element when it mounts anew, and
  // useColumns must then run its effect again to watch that one.
  const [viewport, setViewport] = useState<HTMLDivElement | null>(null)
  const columns = useColumns(viewport)
  // React detaches and attaches again a ref whose function has changed. Without the memo that
  // would happen on each render, and setViewport would get null and the element every time.
  const mergedRef = useMemo(() => createMergedRef(viewportRef, setViewport), [viewportRef])
  const tabs: readonly (readonly [string, EmojiTab])[] = [
    [t("search"), { kind: "all" }],
    ...preparedCustom.categories.map(
      ({ id, label }) => [label, { kind: "custom", categoryId: id }] as const
    ),
    ...UNICODE_EMOJI_CATEGORY_ORDERS.map(
      (index) => [t(`categories.${index}`), { kind: "unicode", categoryIndex: index }] as const
    )
  ]
  const tabKey = keyOf(effectiveTab)
  return (
    <div className={cn("flex h-90 w-88 max-w-full flex-col text-ui-sm text-default", className)}>
      <div role="group" aria-label={t("tabs")} className="flex gap-0.5 overflow-x-auto p-1.5 pb-0">
        {tabs.map(([label, choice]) => (
          <button
            key={keyOf(choice)}
            type="button"
            aria-label={label}
            title={label}
            aria-pressed={keyOf(choice) === tabKey}
            onClick={() => setTab(choice)}
            className="grid size-7 shrink-0 place-items-center rounded-control text-subtle -outline-offset-2 hover:bg-state-hover hover:text-default aria-pressed:bg-state-pressed aria-pressed:text-default"
          >
            <CategoryTabGlyph tab={choice} />
          </button>
        ))}
      </div>
      <CustomEmojisContext value={preparedCustom.emojiMap}>
        <EmojiPicker.Root
          // The engine reads its emojis only once.
          key={[tabKey, preparedCustom.cacheKey].join("\0")}
          locale={locale}
          columns={columns}
          resolveEmojiData={resolveEmojiData}
          onEmojiSelect={onEmojiSelect}
          className="flex min-h-0 flex-1 flex-col"
        >
          {effectiveTab.kind === "all" && (
            <EmojiPicker.Search
              dir="auto"
              autoFocus
              aria-label={t("search")}
              placeholder={t("search")}
              className="mx-2 mt-1.5 h-7 rounded-control bg-card px-2.25 -outline-offset-1 inset-ring inset-ring-control"
            />
          )}
          <EmojiPicker.Viewport
            ref={mergedRef}
            className="relative mt-1.5 min-h-0 flex-1 overscroll-contain px-1.5 outline-none"
          >
            <EmojiPicker.Loading className="absolute inset-0 grid place-items-center">
              <SivoLoader />
            </EmojiPicker.Loading>
            <EmojiPicker.Empty className="absolute inset-0 grid place-items-center px-6 text-center text-subtle">
              {t("empty")}
            </EmojiPicker.Empty>
            <EmojiPicker.List
              className="pb-1.5 select-none"
              components={{
                Row: SivoEmojiPickerRow,
                CategoryHeader: SivoEmojiPickerCategoryHeader,
                Emoji: EmojiButton
              }}
            />
          </EmojiPicker.Viewport>
          <div className="flex h-10 items-center gap-2 border-t border-default px-2">
            <EmojiPicker.ActiveEmoji>
              {({ emoji }) => (
                <>
                  <span className="grid size-7 shrink-0 place-items-center text-title-md">
                    {emoji && <EmojiPicture emoji={emoji} />}
                  </span>
                  <span className="min-w-0 flex-1 truncate text-muted">{emoji?.label}</span>
                </>
              )}
            </EmojiPicker.ActiveEmoji>
            <EmojiPicker.SkinToneSelector
              aria-label={t("skinTone")}
              title={t("skinTone")}
              className="grid size-7 shrink-0 place-items-center rounded-control text-title-sm hover:bg-state-hover"
            />
          </div>
        </EmojiPicker.Root>
      </CustomEmojisContext>
    </div>
  )
}

/**
 * The tabs are built anew on each render, so they are compared by their text and not by identity.
 * JSON.stringify follows the order of properties, so a tab must be written in the same order
 * everywhere, as in {"kind":"unicode","categoryIndex":4}.
 */
const keyOf = (tab: EmojiTab): string => JSON.stringify(tab)

function useColumns(viewport: HTMLElement | null): number {
  // Stands until the first measurement, and is what the full width gives: `w-88` is 352 px, less
  // 12 px of padding is 340, and 340 / 36 rounds down to 9.
  const [columns, setColumns] = useState(9)
  useEffect(() => {
    if (!viewport) return undefined
    const observer = new ResizeObserver(([entry]) => {
      const width = entry?.contentRect.width ?? 0
      // A list that is not displayed measures 0, and then the last count stays. A width of 100 px
      // gives 2 columns, and one of 30 px still gives 1, never 0.
      if (width > 0) setColumns(Math.max(1, Math.floor(width / EMOJI_SIZE_PX)))
    })
    observer.observe(viewport)
    return () => observer.disconnect()
  }, [viewport])
  return columns
}

function CategoryTabGlyph({ tab }: { readonly tab: EmojiTab }) {
  const Icon =
    tab.kind === "all"
      ? IconMagnifier
      : tab.kind === "custom"
        ? IconSparkle
        : UNICODE_CATEGORY_ICONS[tab.categoryIndex]
  return <Icon size={16} aria-hidden />
}

/**
 * Row 0 goes without an `aria-rowindex`, since `||` turns 0 into undefined. The other rows keep
 * the engine's number unchanged.
 */
export function SivoEmojiPickerRow({ children, ...rowProps }: EmojiPickerListRowProps) {
  // The engine counts from 0, which no screen reader knows, and finds all other rows by this number.
  const place = rowProps["aria-rowindex"] || undefined
  return (
    <div {...rowProps} aria-rowindex={place} data-slot="emoji-picker-row">
      {children}
    </div>
  )
}

export function SivoEmojiPickerCategoryHeader({
  category,
  className,
  ...headerProps
}: EmojiPickerListCategoryHeaderProps) {
  return (
    <div
      {...headerProps}
      data-slot="emoji-picker-category-header"
      className={cn("bg-overlay px-1.5 py-1 text-xs text-muted", className)}
    >
      {category.label}
    </div>
  )
}

/**
 * The column number is raised by one, so the first cell says 1; it stands after the spread to win
 * over the engine's own. The row's number is not raised, because the engine looks rows up by it.
 */
function EmojiButton({ emoji, className, ...buttonProps }: EmojiPickerListEmojiProps) {
  return (
    <button
      {...buttonProps}
      aria-colindex={(buttonProps["aria-colindex"] ?? 0) + 1}
      className={cn(
        "grid size-9 place-items-center rounded-control text-title-md data-active:bg-state-hover",
        className
      )}
    >
      <EmojiPicture emoji={emoji} />
    </button>
  )
}

/**
 * The map's keys have colons, as ":ost:", so an emoji of Unicode is not found and is drawn as
 * text. The list and the footer both use this, and both stand inside the context.
 */
function EmojiPicture({ emoji }: { readonly emoji: Emoji }) {
  const custom = useContext(CustomEmojisContext).get(emoji.emoji)
  if (!custom) return emoji.emoji
  return (
    <img src={custom.imageUrl} alt={emoji.label} loading="lazy" className="size-6 object-contain" />
  )
}
