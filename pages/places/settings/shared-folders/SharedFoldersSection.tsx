/*
 * Shows the folder access settings of this computer and sends each edit as an RPC command. One
 * settings object from `useFolderSettings` feeds every control, and all edits pass through
 * `change`, which holds the single busy flag, waits for the answer and hands new settings to
 * `show`. The selects take their value from that object and keep no choice of their own. Until
 * there is an object to draw, a notice, a skeleton or a failure with a retry stands in its place.
 */
import { useState } from "react"
import type {
  FolderList,
  FolderSettings,
  FolderSettingsRpcs,
  SettingsFolderPick
} from "#shared/desktop/computer-access/folderSettings.ts"
import type { FolderTier } from "#shared/desktop/files-layer/approvals.ts"
import type { ReadScope } from "#shared/desktop/files-layer/readScopes.ts"
import {
  LoadFailure,
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting,
  SivoSkeleton,
  toast
} from "../../../base/design-system/index.ts"
import { valueOrThrow } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { useRpcRuntime } from "../../../base/rpc/index.ts"
import { useFolderSettings } from "../../../parts/folder-settings/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { FolderListSetting } from "./FolderListSetting.tsx"

/** What the assistant may read and change on this computer, in every chat. */
export function SharedFoldersSection() {
  const t = useTranslations("settings.sharedFolders")
  const runtime = useRpcRuntime<typeof FolderSettingsRpcs>()
  const { settings, hasFailed, read, show } = useFolderSettings(runtime)
  const [isBusy, setBusy] = useState(false)

  // Takes a promise that is already running, so the command has been sent by the time the controls
  // are disabled. Failures end here as a toast, which is why callers can drop the result with
  // `void`.
  const change = async (asked: Promise<FolderSettings | SettingsFolderPick>): Promise<void> => {
    setBusy(true)
    try {
      const answer = await asked
      // Plain settings carry no `status`; a folder pick does. "picked" brings the new settings
      // with it, "refused" brings a reason that selects the message, and any other status leaves
      // the screen as it was without a word.
      if (!("status" in answer)) show(answer)
      else if (answer.status === "picked") show(answer.settings)
      else if (answer.status === "refused") toast.error(t(`refused.${answer.reason}`))
    } catch {
      toast.error(t("notChanged"))
    }
    // Reached after a failure too, because the catch does not rethrow; otherwise one failed
    // command would leave every control disabled.
    setBusy(false)
  }
  // What both folder lists need alike. The list's name goes with each command, so
  // `changeList("excluded")` adds to and removes from that list alone.
  const changeList = (list: FolderList) => ({
    isBusy,
    onAdd: () => void change(valueOrThrow(runtime.command("folderSettings.add", { list }))),
    onRemove: (folderId: string) =>
      void change(valueOrThrow(runtime.command("folderSettings.remove", { list, folderId })))
  })

  // Null has to be told apart before the falsy check below: null means that access is not allowed,
  // while undefined means that nothing has been read, either not yet or because reading failed.
  if (settings === null) return <p className="text-ui-sm text-muted">{t("notAllowed")}</p>
  if (!settings) {
    if (!hasFailed) return <SivoSkeleton className="h-40" />
    return <LoadFailure text={t("notRead")} onRetry={read} />
  }
  const { readScope, readScopes, tiers, allowed, excluded } = settings
  return (
    <SivoSetting>
      <SettingRow
        searchId="sharedFolders.readScope"
        title={t("readScope.title")}
        description={t("readScope.description")}
        className="w-54 max-sm:w-40"
      >
        <SivoSelect
          value={readScope}
          disabled={isBusy}
          onValueChange={(chosen) => {
            // The select hands back a bare string. The cast holds because the items are built from
            // `readScopes`.
            const scope = { readScope: chosen as ReadScope }
            void change(valueOrThrow(runtime.command("folderSettings.setReadScope", scope)))
          }}
        >
          <SivoSelectTrigger />
          <SivoSelectContent>
            {readScopes.map((scope) => (
              <SivoSelectItem key={scope} value={scope}>
                {t(`readScope.${scope}`)}
              </SivoSelectItem>
            ))}
          </SivoSelectContent>
        </SivoSelect>
      </SettingRow>
      <FolderListSetting
        list="allowed"
        folders={allowed}
        {...changeList("allowed")}
        renderChoice={({ folderId, tier, name }) => (
          <SivoSelect
            value={tier}
            disabled={isBusy}
            onValueChange={(chosen) => {
              // The cast holds because the items come from `tiers`; the folder's id goes along so
              // that only this row's tier is set.
              const choice = { folderId, tier: chosen as FolderTier }
              void change(valueOrThrow(runtime.command("folderSettings.setTier", choice)))
            }}
          >
            <SivoSelectTrigger aria-label={t("allowed.tier", { name })} className="w-40" />
            <SivoSelectContent>
              {tiers.map((tier) => (
                <SivoSelectItem key={tier} value={tier}>
                  {t(`allowed.${tier}`)}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
        )}
      />
      <FolderListSetting list="excluded" folders={excluded} {...changeList("excluded")} />
    </SivoSetting>
  )
}
