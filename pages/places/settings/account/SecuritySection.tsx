/*
 * Shows the second factor, where there is one to manage, above the API keys. The caller decides
 * that and uses the same answer for the search items, so page and search agree.
 */
import { SivoSetting } from "../../../base/design-system/index.ts"
import {
  AccountPagesProvider,
  ApiKeyList,
  MultiFactorAuthSection
} from "../../../service/account/index.ts"
import { SettingsSearchTarget } from "../rows/SettingsSearchTarget.tsx"

/** How well the account is locked. */
export function SecuritySection({ hasSecondFactor }: { readonly hasSecondFactor: boolean }) {
  return (
    <AccountPagesProvider>
      <SivoSetting>
        {hasSecondFactor && (
          <SettingsSearchTarget searchId="security.mfa">
            <MultiFactorAuthSection />
          </SettingsSearchTarget>
        )}
        <SettingsSearchTarget searchId="security.apiKeys">
          <ApiKeyList />
        </SettingsSearchTarget>
      </SivoSetting>
    </AccountPagesProvider>
  )
}
