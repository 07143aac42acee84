/*
 * Lays out the account page: the profile form, the rows for e-mail preferences and export, and the
 * deletion of the account. Each part carries a search id that useAccountSections also lists, so
 * the ids have to be changed in both places.
 */
import { SivoSetting } from "../../../base/design-system/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import {
  AccountForm,
  AccountPagesProvider,
  DeleteAccountSection,
  EmailPreferences,
  useAnviloSharedContext,
  WendleExport
} from "../../../service/account/index.ts"
import { procedureUtils } from "../../../service/query/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"

/** Who the person is, and what the service keeps of them. */
export function AccountSection() {
  return (
    <AccountPagesProvider>
      <SivoSetting>
        <SettingsSearchTarget searchId="account.profile">
          <AccountForm />
        </SettingsSearchTarget>
        <ServiceRows />
        <SettingsSearchTarget searchId="account.delete">
          <DeleteAccountSection />
        </SettingsSearchTarget>
      </SivoSetting>
    </AccountPagesProvider>
  )
}

/**
 * A component of its own, so that its context hook is called below AccountPagesProvider and not
 * beside it.
 */
function ServiceRows() {
  const t = useTranslations("Shared.Account")
  const { env, extra } = useAnviloSharedContext()
  // Without an app name the description is filled with an empty one.
  const appName = extra.appName ?? ""
  // The e-mail row goes away for read-only profiles, and useAccountSections drops its search item
  // under the setting of the same name. If they differed, the search would offer a row that isn't
  // shown.
  return (
    <>
      {!env.NEXT_PUBLIC_READ_ONLY_PROFILE && (
        <SettingRow
          searchId="account.emailPreferences"
          title={t("emailPreferences.title")}
          description={t("emailPreferences.description")}
        >
          <EmailPreferences />
        </SettingRow>
      )}
      <SettingRow
        searchId="account.export"
        title={t("export.chat.title")}
        description={t("export.chat.description", { appName })}
      >
        <WendleExport chatProcedures={procedureUtils} />
      </SettingRow>
    </>
  )
}
