/*
 * Shows one credential as a list row: a status dot, its name or a field to rename it, whose it is,
 * and a menu of actions. The row makes no requests itself; it gets its texts, flags and callbacks
 * from the parent, and a callback left out removes its action. Choosing to rename in `RowMenu`
 * sets `isEdited` in the row, which swaps the name for `RenameCredential` until that closes. While
 * a deletion or renaming is pending, a loader takes the place of the menu.
 */
import { useRef, useState } from "react"
import {
  IconDots,
  SivoBadge,
  SivoButton,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoLoader,
  SivoTooltip,
  SivoTooltipContent,
  SivoTooltipTrigger,
  useSivoConfirmDialog
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import { RenameCredential } from "./RenameCredential.tsx"
import { StatusDot, type CredentialTone } from "./StatusDot.tsx"

export interface ConnectionRowProps {
  readonly displayName: string
  readonly isDefault: boolean
  readonly tone: CredentialTone
  /** Whose it is. */
  readonly secondaryLabel: string
  /**
   * Shown when the status text is hovered or focused; that text has a tab stop so that the
   * keyboard reaches it, too.
   */
  readonly lastCheckedTooltip: string
  /** Others use it, too. */
  readonly isShared: boolean
  /** Nobody else's credential of this kind would take its place. */
  readonly isOnlyInScope: boolean
  readonly isDeletePending: boolean
  readonly isRenaming: boolean
  /**
   * `valid` and `needsAttention` are looked up with `tone` as the key, so these names must stay
   * the same as the members of `CredentialTone`.
   */
  readonly labels: {
    readonly default: string
    readonly reconnect: string
    readonly valid: string
    readonly needsAttention: string
  }
  /** Each is absent where the user may not do it. */
  readonly onDelete?: (() => void) | undefined
  readonly onSetDefault?: (() => void) | undefined
  /**
   * Needed for the edit field as well as for the menu item: if it goes away during an edit, the
   * plain name is shown again.
   */
  readonly onRename?: ((title: string) => void) | undefined
  readonly onReconnect?: (() => void) | undefined
}

/** One credential with which a connector is used. */
export function ConnectionRow(props: ConnectionRowProps) {
  const { displayName, isDefault, tone, secondaryLabel, isRenaming, isDeletePending } = props
  const { labels, onRename, onReconnect } = props
  // True while the name is being typed. `isRenaming` covers the time after that, when the field
  // has closed and the request is on its way.
  const [isEdited, setIsEdited] = useState(false)
  return (
    <SivoListItem aria-busy={isDeletePending || isRenaming}>
      <SivoListItemLeading className="w-4 justify-center">
        <StatusDot tone={tone} />
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        {isEdited && onRename ? (
          <RenameCredential
            title={displayName}
            onRename={onRename}
            onClose={() => setIsEdited(false)}
          />
        ) : (
          <span className="flex max-w-full items-center gap-2">
            <SivoListItemLabel className="truncate">{displayName}</SivoListItemLabel>
            {isDefault && <SivoBadge>{labels.default}</SivoBadge>}
          </span>
        )}
        <SivoListItemDescription>
          {secondaryLabel && `${secondaryLabel} · `}
          <SivoTooltip>
            <SivoTooltipTrigger asChild>
              <span tabIndex={0}>{labels[tone]}</span>
            </SivoTooltipTrigger>
            <SivoTooltipContent side="bottom">{props.lastCheckedTooltip}</SivoTooltipContent>
          </SivoTooltip>
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        {tone === "needsAttention" && onReconnect && (
          <SivoButton size="sm" variant="secondary" onClick={onReconnect}>
            {labels.reconnect}
          </SivoButton>
        )}
        {isDeletePending || isRenaming ? (
          <SivoLoader size="sm" />
        ) : (
          <RowMenu {...props} onEdit={() => setIsEdited(true)} />
        )}
      </SivoListItemTrailing>
    </SivoListItem>
  )
}

function RowMenu({
  displayName,
  isDefault,
  isShared,
  isOnlyInScope,
  labels,
  onDelete,
  onSetDefault,
  onRename,
  onReconnect,
  onEdit
}: ConnectionRowProps & { readonly onEdit: () => void }) {
  const t = useTranslations("Shared.connectors.credentials.actions")
  const { confirm } = useSivoConfirmDialog()
  // Carries the choice from the menu item to the handler that runs when the menu has closed. It is
  // a ref because nothing on the screen depends on it.
  const isRenameChosen = useRef(false)
  // Has to come after the hooks, which must run in the same order on each render.
  if (!onDelete && !onSetDefault && !onRename && !onReconnect) return null
  // Being shared outweighs being the only one: a shared credential that is also alone in its scope
  // gets the text about sharing. Nothing is deleted until the dialog is confirmed.
  const askToDelete = () =>
    confirm({
      title: t("deleteConfirmTitle", { name: displayName }),
      description: t(
        isShared
          ? "deleteConfirmShared"
          : isOnlyInScope
            ? "deleteConfirmOnly"
            : "deleteConfirmDescription"
      ),
      confirm: { label: t("delete"), isDestructive: true, onClick: onDelete }
    })
  return (
    <SivoDropdownMenu>
      <SivoDropdownMenuTrigger asChild>
        <SivoButton
          size="sm"
          variant="ghost-muted"
          mode="icon-only"
          icon={IconDots}
          aria-label={t("more", { name: displayName })}
        />
      </SivoDropdownMenuTrigger>
      <SivoDropdownMenuContent
        align="end"
        onCloseAutoFocus={(event) => {
          // The field with the name has it then.
          if (isRenameChosen.current) event.preventDefault()
          // Cleared on each closing, so that the next one without a renaming, such as by Escape,
          // gives the focus back to the button.
          isRenameChosen.current = false
        }}
      >
        {onSetDefault && !isDefault && (
          <SivoDropdownMenuItem onSelect={onSetDefault}>{t("setDefault")}</SivoDropdownMenuItem>
        )}
        {onRename && (
          <SivoDropdownMenuItem
            onSelect={() => {
              // Must be set by the time the menu closes, or the focus would return to the button.
              // The name field would then lose it, and losing it ends the edit.
              isRenameChosen.current = true
              onEdit()
            }}
          >
            {t("rename")}
          </SivoDropdownMenuItem>
        )}
        {onReconnect && (
          <SivoDropdownMenuItem onSelect={onReconnect}>{labels.reconnect}</SivoDropdownMenuItem>
        )}
        {onDelete && (
          <>
            <SivoDropdownMenuSeparator />
            <SivoDropdownMenuItem isDestructive onSelect={askToDelete}>
              {t("delete")}
            </SivoDropdownMenuItem>
          </>
        )}
      </SivoDropdownMenuContent>
    </SivoDropdownMenu>
  )
}
