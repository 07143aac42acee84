/*
 * Lets the user choose which leftovers to remove. The outer component opens the dialog while there
 * are items and remembers the last ones. Leftovers combines the user's decisions with a default
 * for the rest, and from that derives the ticks, the sum and what onConfirm gets.
 */
import { useState } from "react"
import {
  IconFolder,
  ListPages,
  SivoAlertDialog,
  SivoAlertDialogAction,
  SivoAlertDialogCancel,
  SivoAlertDialogContent,
  SivoAlertDialogDescription,
  SivoAlertDialogFooter,
  SivoAlertDialogHeader,
  SivoAlertDialogTitle,
  SivoButton,
  SivoCheckbox,
  SivoCheckboxContainer,
  SivoCheckboxDescription,
  SivoCheckboxLabel,
  SivoScrollArea,
  SivoTypographyP,
  SivoTypographySpan
} from "../../../../base/design-system/index.ts"
import { useLocale, useTranslations } from "../../../../base/i18n/index.ts"
import { formatBytes } from "./formatBytes.ts"
import type { LeftoverItem } from "./leftoverItems.ts"

export interface CleanupDialogProps {
  /** The dialog is open while there are some. They may change meanwhile. */
  readonly items: readonly LeftoverItem[]
  /**
   * Called when the dialog asks to close. It closes once the owner passes an empty list.
   */
  readonly onClose: () => void
  /**
   * Gets the kind and the id joined by a colon, not the bare id of the item.
   */
  readonly onReveal: (entryId: string) => void
  /**
   * Gets the whole items that are chosen, never an unmanaged one.
   */
  readonly onConfirm: (items: readonly LeftoverItem[]) => void
}

export function CleanupDialog({ items, onClose, ...actions }: CleanupDialogProps) {
  // It can still be read while the dialog fades.
  const [lastItems, setLastItems] = useState(items)
  // Sets state while rendering, which is allowed as the next pass finds the same array and stops.
  // An empty list is not taken over: when two items become none, the dialog closes while the two
  // can still be seen.
  if (items.length > 0 && items !== lastItems) setLastItems(items)
  return (
    <SivoAlertDialog open={items.length > 0} onOpenChange={(isOpen) => isOpen || onClose()}>
      <SivoAlertDialogContent className="w-130">
        <Leftovers items={lastItems} {...actions} />
      </SivoAlertDialogContent>
    </SivoAlertDialog>
  )
}

/**
 * Unmanaged items have no checkbox and are only shown, but they can be revealed like the others.
 */
function Leftovers({ items, onReveal, onConfirm }: Omit<CleanupDialogProps, "onClose">) {
  const t = useTranslations("settings.local_coding.storage")
  const locale = useLocale()
  /** What the user has decided. All others are as they were offered. */
  const [choices, setChoices] = useState<ReadonlyMap<string, boolean>>(new Map())
  // Unmanaged comes first, so that no stored decision can choose such an item. Then the user's
  // decision counts, and only without one the default. A broken item starts unticked, and a tick
  // stores true, which wins. It has to be ?? because a stored false is a decision too: with || an
  // unticked item would fall back to its default and be ticked again.
  const isChosen = (item: LeftoverItem): boolean =>
    !item.unmanaged && (choices.get(item.id) ?? isSafeToRemove(item))
  // Derived in each render, so an item that has left the list drops out of the sum and the
  // confirmation. An unknown size counts as 0 and changes the words to "at least": sizes of 300
  // and null give at least 300 bytes. With nothing chosen the button is disabled.
  const chosen = items.filter(isChosen)
  // Joins what applies with a dot between. Parts that do not apply are falsy and are filtered out,
  // so a broken item of unknown size shows just the word for broken. The size is compared with
  // null, so that a size of 0 is still shown.
  const describe = ({ bytes, unmanaged, unverified, broken }: LeftoverItem): string =>
    [
      bytes !== null && formatBytes(bytes, locale),
      unmanaged && t("cleanup.unmanaged"),
      unverified && t("cleanup.unverified"),
      broken && t("cleanup.broken")
    ]
      .filter(Boolean)
      .join(" · ")
  return (
    <>
      <SivoAlertDialogHeader>
        <SivoAlertDialogTitle>{t("cleanup.title")}</SivoAlertDialogTitle>
        <SivoAlertDialogDescription>{t("cleanup.description")}</SivoAlertDialogDescription>
      </SivoAlertDialogHeader>
      <SivoScrollArea viewportClassName="max-h-[min(--spacing(80),40dvh)]">
        <ListPages items={items} getKey={({ id, kind }) => `${kind}:${id}`}>
          {(item) => (
            <div className="flex items-center gap-2">
              {item.unmanaged ? (
                <div className="min-w-0 flex-1 py-0.75 ps-6">
                  <SivoTypographySpan size="sm" weight="medium" truncate>
                    <bdi title={item.path}>{item.label}</bdi>
                  </SivoTypographySpan>
                  <SivoTypographySpan size="sm" variant="subtle" className="tabular-nums">
                    {describe(item)}
                  </SivoTypographySpan>
                </div>
              ) : (
                <SivoCheckboxContainer className="w-auto min-w-0 flex-1">
                  <SivoCheckbox
                    checked={isChosen(item)}
                    onCheckedChange={(checked) =>
                      setChoices(new Map(choices).set(item.id, checked === true))
                    }
                  />
                  <SivoCheckboxLabel className="truncate">
                    <bdi title={item.path}>{item.label}</bdi>
                  </SivoCheckboxLabel>
                  <SivoCheckboxDescription className="tabular-nums">
                    {describe(item)}
                  </SivoCheckboxDescription>
                </SivoCheckboxContainer>
              )}
              <SivoButton
                variant="ghost"
                size="sm"
                mode="icon-only"
                icon={IconFolder}
                aria-label={t("cleanup.show", { name: item.label })}
                onClick={() => onReveal(`${item.kind}:${item.id}`)}
              />
            </div>
          )}
        </ListPages>
      </SivoScrollArea>
      <SivoTypographyP size="sm" weight="medium" role="status" className="tabular-nums">
        {t(chosen.some(({ bytes }) => bytes === null) ? "will_free_at_least" : "will_free", {
          bytes: formatBytes(
            chosen.reduce((sum, { bytes }) => sum + (bytes ?? 0), 0),
            locale
          )
        })}
      </SivoTypographyP>
      <SivoAlertDialogFooter>
        <SivoAlertDialogCancel>{t("cancel")}</SivoAlertDialogCancel>
        <SivoAlertDialogAction
          variant="danger"
          isDisabled={chosen.length === 0}
          onClick={() => onConfirm(chosen)}
        >
          {t("cleanup.confirm", { count: chosen.length })}
        </SivoAlertDialogAction>
      </SivoAlertDialogFooter>
    </>
  )
}

/** Nobody can lose anything with it. */
const isSafeToRemove = ({ unmanaged, unverified, broken }: LeftoverItem): boolean =>
  !unmanaged && !unverified && !broken
