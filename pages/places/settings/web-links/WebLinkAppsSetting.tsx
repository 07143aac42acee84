/*
 * Renders one select for each installed program and keeps the answers in a synced store, as a map
 * from program id to a boolean. The select has three choices but an entry only two values, so
 * "ask" is the absence of an entry. choiceOf turns an entry into a choice to display, and choose
 * turns a choice back into an entry.
 */
import { webLinkAppsStore } from "#shared/desktop/links/index.ts"
import {
  SivoSelect,
  SivoSelectContent,
  SivoSelectItem,
  SivoSelectTrigger,
  SivoSetting
} from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import type { InstalledWebLinkApp } from "./useWebLinkApps.ts"

const choices = ["ask", "app", "browser"] as const

/** Whether links of a website open in its own program or in the browser. */
export function WebLinkAppsSetting({ apps }: { readonly apps: readonly InstalledWebLinkApp[] }) {
  const t = useTranslations("settings.webLinks.app")
  const { value: isOpenedInApp, setItem } = useLocalSyncedStore(webLinkAppsStore)
  const choose = (id: string, choice: string) =>
    setItem((current) => {
      // The old entry goes in any case, so "ask" has nothing more to do. From { a: true, b: false
      // }, "browser" for a gives { b: false, a: false }, and "ask" for a gives { b: false }.
      const others = Object.entries(current).filter(([app]) => app !== id)
      return Object.fromEntries(choice === "ask" ? others : [...others, [id, choice === "app"]])
    })
  return (
    <SivoSetting>
      {apps.map((app) => (
        <SettingRow
          key={app.id}
          searchId={webLinkAppSearchId(app)}
          title={t("title", { app: app.name })}
          className="w-54 max-sm:w-40"
        >
          <SivoSelect
            value={choiceOf(isOpenedInApp[app.id])}
            onValueChange={(choice) => choose(app.id, choice)}
          >
            <SivoSelectTrigger />
            <SivoSelectContent>
              {choices.map((choice) => (
                <SivoSelectItem key={choice} value={choice}>
                  {t(choice, { app: app.name })}
                </SivoSelectItem>
              ))}
            </SivoSelectContent>
          </SivoSelect>
        </SettingRow>
      ))}
    </SivoSetting>
  )
}

/**
 * The setting's rows and the section's search items both take their id from here, so that the two
 * match.
 */
export function webLinkAppSearchId({ id }: InstalledWebLinkApp): string {
  return `webLinks.${id}`
}

function choiceOf(isOpenedInApp: boolean | undefined): (typeof choices)[number] {
  // A test for a falsy value would be wrong here: a stored false means "browser", not an open
  // question.
  if (isOpenedInApp === undefined) return "ask"
  return isOpenedInApp ? "app" : "browser"
}
