/*
 * Draws the cells of the document table: selection, name, state, size and the action menu. The
 * cells take their document as a prop, and those that act get the selection and the actions from
 * the documents context. Since a click on the row itself opens the document, the controls inside
 * it stop their clicks from reaching the row.
 */
import type { MouseEvent } from "react"
import type { LibraryDocument } from "#shared/service/library.ts"
import {
  IconChatBubble,
  IconDots,
  IconPencil,
  IconTrash,
  SivoBadge,
  SivoBadgeSpinner,
  SivoButton,
  SivoCheckbox,
  SivoDocumentIcon,
  SivoDropdownMenu,
  SivoDropdownMenuContent,
  SivoDropdownMenuItem,
  SivoDropdownMenuSeparator,
  SivoDropdownMenuTrigger,
  SivoNumberCell
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppNavigationActions } from "../../../service/navigation/index.ts"
import { useFormatBytes } from "../upload/useFormatBytes.ts"
import { useDocuments } from "./DocumentsContext.ts"
import { useStartChatWithDocumentHref } from "./useStartChatWithDocumentHref.ts"

interface CellProps {
  readonly document: LibraryDocument
}

/** What is pressed in a row opens no document besides. */
const keepFromRow = (event: MouseEvent): void => event.stopPropagation()

/**
 * Works on the ids it is given. A partly chosen list is checked but not marked as whole, and
 * pressing it then chooses the rest.
 */
export function SelectAll({ ids }: { readonly ids: readonly string[] }) {
  const t = useTranslations("Libraries")
  const { selection, select } = useDocuments()
  // The length is checked because every() is true for an empty list. With one of three ids chosen
  // this is false, so a press selects all three, and the next press clears them.
  const isWhole = ids.length > 0 && ids.every((id) => selection.has(id))
  return (
    <SivoCheckbox
      aria-label={t("table.selectAll")}
      checked={ids.some((id) => selection.has(id))}
      allSelected={isWhole}
      onCheckedChange={() => select(ids, !isWhole)}
    />
  )
}

/**
 * Anything but a plain true from the checkbox counts as not chosen.
 */
export function SelectionCell({ document: { id, name } }: CellProps) {
  const t = useTranslations("Libraries")
  const { selection, select } = useDocuments()
  return (
    <SivoCheckbox
      aria-label={t("table.selectFile", { name })}
      checked={selection.has(id)}
      onClick={keepFromRow}
      onCheckedChange={(isSelected) => select([id], isSelected === true)}
    />
  )
}

/**
 * A real button lets the document be opened by keyboard too, which a click handler on the row
 * alone doesn't offer.
 */
export function DocumentNameCell({ document: { id, name, source_url } }: CellProps) {
  const { open } = useDocuments()
  return (
    <button
      type="button"
      title={name}
      onClick={(event) => {
        // Without this the row would open the document a second time for the same click.
        keepFromRow(event)
        open(id)
      }}
      className="flex max-w-full items-center gap-2 rounded-control text-start font-medium"
    >
      <SivoDocumentIcon name={name} isWebpage={source_url !== null} />
      <span dir="auto" className="truncate">
        {name}
      </span>
    </button>
  )
}

/**
 * A ready document gets quiet text, so that badges stand out for the others: red for a failure,
 * blue otherwise, with a spinner while reading. The failure reason, if there is one, appears as
 * the badge's title.
 */
export function DocumentStateCell({ document: { state, failure_reason } }: CellProps) {
  const t = useTranslations("Libraries.table.states")
  if (state === "ready") return <span className="text-muted">{t(state)}</span>
  return (
    <SivoBadge
      color={state === "failed" ? "red" : "blue"}
      title={failure_reason ?? undefined}
      className="max-w-full truncate"
    >
      {state === "reading" && <SivoBadgeSpinner />}
      {t(state)}
    </SivoBadge>
  )
}

/**
 * The bdi element keeps number and unit in their order within right-to-left text.
 */
export function SizeCell({ bytes }: { readonly bytes: number }) {
  const formatBytes = useFormatBytes()
  return (
    <SivoNumberCell>
      <bdi>{formatBytes(bytes, 0)}</bdi>
    </SivoNumberCell>
  )
}

/**
 * Asking in a chat depends only on there being an address for it, while renaming and deleting need
 * canEdit. The wrapping element stops clicks for the whole menu: React passes events up the
 * component tree, so this also covers menu content that is placed elsewhere in the page.
 */
export function ActionsCell({ document }: CellProps) {
  const t = useTranslations("Libraries.document")
  const { push } = useAppNavigationActions()
  // Deleting passes a list of one id, so it runs through the same confirmation as the selection
  // bar.
  const { canEdit, askForName, askToDelete } = useDocuments()
  const { id, name, library_id: libraryId } = document
  const chatHref = useStartChatWithDocumentHref({ libraryId, documentId: id })
  return (
    // Only keeps clicks to itself.
    <div onClick={keepFromRow} className="flex justify-end">
      <SivoDropdownMenu>
        <SivoDropdownMenuTrigger asChild>
          <SivoButton
            variant="ghost"
            mode="icon-only"
            icon={IconDots}
            aria-label={t("menu", { name })}
          />
        </SivoDropdownMenuTrigger>
        <SivoDropdownMenuContent align="end">
          {chatHref !== null && (
            <SivoDropdownMenuItem icon={IconChatBubble} onSelect={() => push(chatHref)}>
              {t("ask")}
            </SivoDropdownMenuItem>
          )}
          {canEdit && (
            <>
              <SivoDropdownMenuItem icon={IconPencil} onSelect={() => askForName(document)}>
                {t("rename")}
              </SivoDropdownMenuItem>
              <SivoDropdownMenuSeparator />
              <SivoDropdownMenuItem
                icon={IconTrash}
                isDestructive
                onSelect={() => askToDelete([id])}
              >
                {t("delete")}
              </SivoDropdownMenuItem>
            </>
          )}
        </SivoDropdownMenuContent>
      </SivoDropdownMenu>
    </div>
  )
}
