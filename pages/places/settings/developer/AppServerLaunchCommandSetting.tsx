/*
 * Lets the user replace the program that runs agents with a command of their own. The outer
 * component ties the form to the synced store, and the form keeps a draft that reaches the store
 * only on submit. An empty command means the app's own program, so both clearing the field and the
 * reset button remove the stored item.
 */
import { oskaAppServerLaunchCommandStore } from "#shared/desktop/code-settings/launchCommand.ts"
import {
  SivoButton,
  SivoInput,
  SivoSetting,
  useSivoResetState
} from "../../../base/design-system/index.ts"
import { useLocalSyncedStore } from "../../../base/desktop-api/index.ts"
import { useTranslations } from "../../../base/i18n/index.ts"
import { SettingRow } from "../rows/SettingRow.tsx"

/**
 * Exported so that the developer section can list this row in the search under the same id.
 */
export const launchCommandSearchId = "developer.launchCommand"

/** For whoever tries out another program that runs agents. */
export function AppServerLaunchCommandSetting() {
  const t = useTranslations("settings.developer.launchCommand")
  const { value, setItem, removeItem } = useLocalSyncedStore(oskaAppServerLaunchCommandStore)
  return (
    <SivoSetting>
      <SettingRow
        searchId={launchCommandSearchId}
        title={t("title")}
        description={t("description")}
        classNameWrapper="flex-col items-stretch gap-2"
      >
        <AppServerLaunchCommandForm
          savedCommand={value}
          onSaveCommand={setItem}
          onResetCommand={removeItem}
        />
      </SettingRow>
    </SivoSetting>
  )
}

interface AppServerLaunchCommandFormProps {
  /** Empty while the app's own program runs them. */
  readonly savedCommand: string
  readonly onSaveCommand: (command: string) => void
  readonly onResetCommand: () => void
}

/** A command counts once it is whole: nobody wants half of a path to run. */
function AppServerLaunchCommandForm({
  savedCommand,
  onSaveCommand,
  onResetCommand
}: AppServerLaunchCommandFormProps) {
  const t = useTranslations("settings.developer.launchCommand")
  // The draft starts over whenever the saved command changes, which is how the field shows the
  // trimmed text after a save and goes empty after a reset.
  const [text, setText] = useSivoResetState(savedCommand, [savedCommand])
  // Both the comparison and the save use the trimmed text, so blanks around an unchanged command
  // do not count as a change.
  const command = text.trim()
  return (
    <form
      className="flex flex-wrap gap-2"
      onSubmit={(event) => {
        // Keeps the browser from submitting the form itself, which would load a page anew.
        event.preventDefault()
        // A field of blanks trims to "" and resets instead of storing an empty command.
        if (command) onSaveCommand(command)
        else onResetCommand()
      }}
    >
      <SivoInput
        dir="ltr"
        spellCheck={false}
        className="min-w-40 flex-1"
        value={text}
        onChange={(event) => setText(event.target.value)}
      />
      <SivoButton type="submit" variant="secondary" isDisabled={command === savedCommand}>
        {t("save")}
      </SivoButton>
      {savedCommand && (
        <SivoButton variant="ghost" onClick={onResetCommand}>
          {t("reset")}
        </SivoButton>
      )}
    </form>
  )
}
