/*
 * Renders one switch for each chat setting it is given and saves a change as soon as a switch is
 * flipped. The rows decide which settings appear, and the query decides which are on. As the query
 * suspends, the component needs a Suspense boundary above it and has its data by the time it
 * renders.
 */
import { useSuspenseQuery } from "@tanstack/react-query"
import type { ChatSettingChange, ChatSettings } from "#shared/service/personalization.ts"
import { SivoSetting, SivoSwitch } from "../../../base/design-system/index.ts"
import { apiWithoutReact, procedureUtils } from "../../../service/query/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"
import { useSaveSetting } from "../rows/useSaveSetting.ts"
import { MemoriesLink } from "./MemoriesLink.tsx"

const { chatSettings } = procedureUtils.personalization

export interface ChatSectionProps {
  readonly rows: readonly {
    readonly setting: keyof ChatSettings
    readonly searchId: string
    readonly title: string
    readonly description: string
  }[]
}

export function ChatSection({ rows }: ChatSectionProps) {
  const { data: isOn } = useSuspenseQuery(chatSettings.queryOptions())
  const change = useSaveSetting<ChatSettings, ChatSettingChange>({
    queryKey: chatSettings.queryKey(),
    // Sends only the setting that changed, not the whole record.
    save: (change) => apiWithoutReact.personalization.changeChatSetting.mutate(change),
    // Works out the record after the change without touching the old one: memories on, changed
    // with isOn false, gives a copy where only memories is off.
    apply: (settings, { setting, isOn }) => ({ ...settings, [setting]: isOn })
  })
  return (
    <SivoSetting>
      {rows.map(({ setting, ...texts }) => (
        <SettingRow key={setting} {...texts} className="flex items-center gap-3">
          {setting === "memories" && <MemoriesLink />}
          <SivoSwitch
            checked={isOn[setting]}
            onCheckedChange={(isOn) => change({ setting, isOn })}
          />
        </SettingRow>
      ))}
    </SivoSetting>
  )
}
