/*
 * Shows either a button to choose a folder or the chosen path with buttons to change and remove
 * it. The field holds no state and opens no picker itself: `rootPath` decides which of the two
 * appears, and the callbacks leave the rest to the owner.
 */
import type { GitProvider } from "#shared/service/code/repositories/decomposeRepositoryUrl.ts"
import {
  IconFolder,
  IconFolderPlus,
  IconXmark,
  SivoButton
} from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import type { FolderRepository } from "../repositories/folderRepository.ts"
import { RepositoryProviderIcon } from "../repositories/providers.tsx"

export interface FolderFieldProps {
  /**
   * undefined means that no folder is chosen. An empty string would count as a path. A long path
   * is cut off in the row, with its full text in the title.
   */
  readonly rootPath: string | undefined
  /**
   * Shown below the path, so it has no effect while `rootPath` is undefined. Its fields are spread
   * into the label.
   */
  readonly repository: FolderRepository | undefined
  /**
   * Serves both the first choice and a later change, so the owner has to replace a folder that is
   * already there.
   */
  readonly onChoose: () => void
  readonly onRemove: () => void
}

/** The folder of this machine that sessions of the project can work in. */
export function FolderField({ rootPath, repository, onChoose, onRemove }: FolderFieldProps) {
  const t = useTranslations("Code.project_dialogs.form")
  return (
    <section aria-label={t("folder")} className="flex flex-col gap-2 pb-2">
      <h3 className="text-ui-sm font-medium">{t("folder")}</h3>
      {rootPath === undefined ? (
        <SivoButton
          variant="dashed"
          icon={IconFolderPlus}
          onClick={onChoose}
          className="self-start"
        >
          {t("choose_folder")}
        </SivoButton>
      ) : (
        <div className="flex items-center gap-2">
          <IconFolder aria-hidden size={16} className="shrink-0 text-muted" />
          <span className="min-w-0 flex-1">
            <bdi dir="ltr" title={rootPath} className="block truncate font-mono text-ui-sm">
              {rootPath}
            </bdi>
            {repository && <RepositoryLabel {...repository} />}
          </span>
          <SivoButton variant="ghost" onClick={onChoose}>
            {t("change_folder")}
          </SivoButton>
          <SivoButton
            variant="ghost"
            mode="icon-only"
            icon={IconXmark}
            aria-label={t("remove_folder")}
            onClick={onRemove}
          />
        </div>
      )}
    </section>
  )
}

const RepositoryLabel = ({
  provider,
  label
}: {
  /**
   * Without a known provider the label stands alone, with no icon before it.
   */
  readonly provider?: GitProvider
  readonly label: string
}) => (
  <span className="flex items-center gap-1 text-ui-xs text-subtle">
    {provider && <RepositoryProviderIcon provider={provider} size={14} />}
    <bdi dir="ltr" className="truncate">
      {label}
    </bdi>
  </span>
)
