import { useSivoConfirmDialog } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useAppSetting } from "../../../service/account/index.ts"

/** Asks before others can read what is in a library. Gives whether to go on. */
export function useConfirmLibraryShare(): () => Promise<boolean> {
  const t = useTranslations("Libraries.LibraryBuilder.shareModal.share_warning")
  const { confirm } = useSivoConfirmDialog()
  const isWarningEnabled = useAppSetting("libraryShareWarningEnabled").value
  return () => {
    if (!isWarningEnabled) return Promise.resolve(true)
    const { promise, resolve } = Promise.withResolvers<boolean>()
    confirm({
      title: t("title"),
      description: t("body"),
      cancel: { label: t("cancel"), onClick: () => resolve(false) },
      confirm: { label: t("confirm"), onClick: () => resolve(true) },
      // The first answer counts: this one is for whoever closes the question.
      onClose: () => resolve(false)
    })
    return promise
  }
}
