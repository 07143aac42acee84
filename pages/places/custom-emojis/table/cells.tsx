/*
 * Draws the cells of the emoji table. Each gets its data as props, while selecting and acting go
 * through useEmojisPage, so those cells work only below the page's context. They hold no state of
 * their own: a click calls the page, and the result comes back as a changed context or a changed
 * emoji. That lets the columns stay the same while the selection and the permissions change.
 */
import type { CustomEmojiItem } from "#shared/service/customEmoji.ts"
import {
  copyTextToClipboard,
  IconCopy,
  IconPencil,
  IconPin,
  IconTrash,
  SivoBadge,
  SivoButton,
  SivoCheckbox,
  toast
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"
import { CustomEmoji } from "../../../parts/markdown/index.ts"
import { useEmojisPage } from "../EmojisPageContext.ts"

interface CellProps {
  readonly emoji: CustomEmojiItem
}

/**
 * Further tags are left out without a sign: of a, b, c, d, e and f the cell shows a to d.
 */
const MAX_TAGS = 4

export function SelectAll({ shortcodes }: { readonly shortcodes: readonly string[] }) {
  const t = useTranslations("CustomEmojis")
  const { selection, setSelected } = useEmojisPage()
  // Only the given shortcodes count, so emojis selected elsewhere have no influence on this box.
  const selectedCount = shortcodes.filter((shortcode) => selection[shortcode]).length
  // With 2 of 3 selected the box is checked but not as all selected, and a click selects the third
  // as well. With 3 of 3 a click deselects them all.
  return (
    <SivoCheckbox
      aria-label={t("select_all")}
      checked={selectedCount > 0}
      allSelected={selectedCount === shortcodes.length}
      onCheckedChange={() => setSelected(shortcodes, selectedCount < shortcodes.length)}
    />
  )
}

export function SelectionCell({ emoji: { shortcode } }: CellProps) {
  const t = useTranslations("CustomEmojis")
  const { selection, setSelected } = useEmojisPage()
  // An emoji without an entry in the selection is not selected. Of what the checkbox reports, only
  // true selects; any other value deselects.
  return (
    <SivoCheckbox
      aria-label={t("select_row", { shortcode })}
      checked={selection[shortcode] ?? false}
      onCheckedChange={(isSelected) => setSelected([shortcode], isSelected === true)}
    />
  )
}

export function EmojiCell({ emoji: { shortcode, isPinned, aliasOf } }: CellProps) {
  const t = useTranslations("CustomEmojis")
  // Copies the shortcode with its colons, such as :wave:, the form in which the cell shows it. The
  // toast depends on the result, as copying can fail.
  const copy = async (): Promise<void> => {
    const isCopied = await copyTextToClipboard(`:${shortcode}:`)
    if (isCopied) toast.success(t("toast_copied", { shortcode }))
    else toast.error(t("toast_copy_error", { shortcode }))
  }
  // The badges get a line of their own only if there is one to show: an emoji that is neither
  // pinned nor another name of something has none.
  return (
    <div className="flex min-w-0 items-center gap-3">
      <span className="grid size-8 shrink-0 place-items-center">
        <CustomEmoji shortcode={shortcode} value="" size={32} />
      </span>
      <div className="flex min-w-0 flex-col items-start gap-0.5">
        <span className="flex max-w-full items-center gap-1">
          <span title={shortcode} className="truncate font-medium">
            :{shortcode}:
          </span>
          <SivoButton
            variant="ghost"
            size="2xs"
            mode="icon-only"
            icon={IconCopy}
            aria-label={t("action_copy_shortcode", { shortcode })}
            onClick={() => void copy()}
          />
        </span>
        {(isPinned || aliasOf !== null) && (
          <span className="flex max-w-full flex-wrap gap-1">
            {isPinned && <SivoBadge>{t("badge_pinned")}</SivoBadge>}
            {aliasOf !== null && <SivoBadge>{t("badge_alias", { target: aliasOf })}</SivoBadge>}
          </span>
        )}
      </div>
    </div>
  )
}

export function DetailsCell({ emoji: { description, tags } }: CellProps) {
  const t = useTranslations("CustomEmojis")
  // Only a real description becomes the tooltip, not the words that stand in for a missing one.
  // The direction follows the text itself, which may differ from that of the page.
  return (
    <div className="flex min-w-0 flex-col items-start gap-1">
      <span dir="auto" title={description ?? undefined} className="max-w-full truncate text-subtle">
        {description ?? t("no_description")}
      </span>
      {tags.length > 0 && (
        <span className="flex max-w-full flex-wrap gap-1">
          {tags.slice(0, MAX_TAGS).map((tag) => (
            <SivoBadge key={tag}>{tag}</SivoBadge>
          ))}
        </span>
      )}
    </div>
  )
}

export function AddedByCell({ emoji: { createdBy, createdAt } }: CellProps) {
  const t = useTranslations("CustomEmojis")
  const format = useFormatter()
  // Falls back from the name to the email, and to a general word when the creator is not known at
  // all.
  const name = createdBy?.name ?? createdBy?.email ?? t("unknown_creator")
  // The attribute carries the exact time in UTC for machines, while the reader sees only the date
  // in the format of their language.
  return (
    <div className="flex min-w-0 flex-col">
      <span dir="auto" title={name} className="truncate font-medium">
        {name}
      </span>
      <time dateTime={createdAt.toISOString()} className="truncate text-muted">
        {format.dateTime(createdAt, { dateStyle: "medium" })}
      </time>
    </div>
  )
}

/** Who administers nothing can look and copy. */
export function ActionsCell({ emoji }: CellProps) {
  const t = useTranslations("CustomEmojis")
  const { canManage, isUpdating, isDeleting, update, edit, askToDelete } = useEmojisPage()
  // Has to stay below the hooks, which React needs to run in the same order on every render, also
  // when the permission arrives later.
  if (!canManage) return null
  const { shortcode, isPinned } = emoji
  // Names what a click will do, so a pinned emoji reads as unpin; the present state is told by
  // aria-pressed.
  const pinLabel = t(isPinned ? "action_unpin" : "action_pin")
  const buttonProps = { variant: "ghost", mode: "icon-only" } as const
  // The busy flags belong to the page and not to a row, so one running update disables the pin
  // buttons of all rows, and one deletion all delete buttons. Editing only opens the dialog and
  // stays available. Deleting a single row passes through the same question as deleting the
  // selection.
  return (
    <div className="flex justify-end">
      <SivoButton
        {...buttonProps}
        icon={IconPin}
        isDisabled={isUpdating}
        aria-label={pinLabel}
        aria-pressed={isPinned}
        title={pinLabel}
        onClick={() => void update({ shortcode, isPinned: !isPinned })}
      />
      <SivoButton
        {...buttonProps}
        icon={IconPencil}
        aria-label={t("action_edit", { shortcode })}
        title={t("action_edit", { shortcode })}
        onClick={() => edit(emoji)}
      />
      <SivoButton
        {...buttonProps}
        icon={IconTrash}
        isDisabled={isDeleting}
        aria-label={t("action_delete", { shortcode })}
        title={t("action_delete", { shortcode })}
        onClick={() => askToDelete([shortcode])}
      />
    </div>
  )
}
