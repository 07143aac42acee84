/*
 * Draws one key with its creation date and the buttons that replace or delete it. Neither button
 * calls its callback directly: both go through `ask`, which opens a confirmation and hands the
 * callback to its confirm button.
 */
import type { ApiKey } from "#shared/service/apiKey.ts"
import {
  IconArrowRotateClockwise,
  IconTrash,
  SivoButton,
  useSivoConfirmDialog
} from "../../../base/design-system/index.ts"
import { useFormatter, useTranslations } from "../../../base/i18n/index.ts"

export interface OskaApiKeyRowProps {
  readonly apiKey: ApiKey
  /**
   * Called with the key's id after the confirmation. The result is passed on to the dialog's
   * `onClick`, so a promise may be returned.
   */
  readonly onRotate: (id: string) => unknown
  readonly onDelete: (id: string) => unknown
}

/** A key for the command line. Whatever ends the old key asks first. */
export function OskaApiKeyRow({ apiKey, onRotate, onDelete }: OskaApiKeyRowProps) {
  const t = useTranslations("Shared.Account.extensions.cli.api_key_management")
  const format = useFormatter()
  const { confirm } = useSivoConfirmDialog()
  const { id, name, ending, createdAt } = apiKey
  // Tells keys of the same name apart, as in "Laptop …x7Qa". The buttons' accessible names and the
  // questions use it too.
  const keyLabel = `${name} …${ending}`
  // The argument is also the prefix of the translation keys, so both dialogs need a `title`, a
  // `named_description` and a `confirm` text.
  const ask = (dialog: "rotate_dialog" | "delete_dialog", onClick: () => unknown) =>
    confirm({
      title: t(`${dialog}.title`),
      description: t(`${dialog}.named_description`, { key: keyLabel }),
      confirm: { label: t(`${dialog}.confirm`), isDestructive: true, onClick }
    })
  return (
    <li className="flex min-h-9 items-center gap-2 text-ui-sm">
      <span className="min-w-0 flex-1 truncate">{keyLabel}</span>
      <span className="shrink-0 text-ui-xs text-subtle">
        {t("created", { date: format.dateTime(createdAt, { dateStyle: "medium" }) })}
      </span>
      <SivoButton
        variant="ghost"
        mode="icon-only"
        icon={IconArrowRotateClockwise}
        aria-label={t("rotate", { key: keyLabel })}
        onClick={() => ask("rotate_dialog", () => onRotate(id))}
      />
      <SivoButton
        variant="ghost"
        mode="icon-only"
        icon={IconTrash}
        aria-label={t("delete", { key: keyLabel })}
        onClick={() => ask("delete_dialog", () => onDelete(id))}
      />
    </li>
  )
}
