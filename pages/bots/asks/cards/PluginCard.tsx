/*
 * Asks whether a plugin that a bot has written should be kept, and lists its purpose and tools.
 * Both buttons go through press to onDecidePlugin with one of the PLUGIN_CHOICES, while
 * useReadToEnd tells whether the text was read to its end. PluginList holds no buttons and keeps
 * no state, and AskRecord shows it too once the ask has ended.
 */
import { boundedCommands } from "#shared/desktop/keybindings/index.ts"
import { showHiddenCharacters } from "#shared/helpers/values/showHiddenCharacters.ts"
import { PLUGIN_CHOICES, type InboxItemOf } from "#shared/records/bots/InboxItem.ts"
import { IconPlug, SivoBadge } from "../../../base/design-system/index.ts"
import {
  CommandButton,
  ConfirmationCard,
  ReadOnButton,
  useReadToEnd
} from "../../../talk/asking/index.ts"
import { plain } from "../words/browserSteps.ts"
import { trayRowTitle } from "../words/itemText.ts"
import { asAction } from "../words/toolWords.ts"
import { useAskTexts } from "../words/useAskTexts.ts"
import type { CardProps } from "./AskCard.tsx"

/** Whether a bot may keep what it has written for itself. */
export function PluginCard({ ask, press, stateOf }: CardProps<"plugin">) {
  const t = useAskTexts()
  const { item, botName, onDecidePlugin } = ask
  // Tied to the ask's id. The end mark has to stay behind the last text that should be read before
  // saving. Until isRead is true the save button gets hasOtherKeys, and the discard button doesn't
  // depend on reading at all.
  const { endMark, isRead, readOn } = useReadToEnd(item.inboxItemId)
  return (
    <ConfirmationCard
      title={<bdi>{trayRowTitle(item, botName, t)}</bdi>}
      note={readOn && <ReadOnButton onReadOn={readOn} />}
      mark={<IconPlug size={16} aria-hidden />}
    >
      <PluginList plugin={item.plugin} />
      <p className="text-muted">
        {t("plugin.explain", { bot: plain(item.botName) })}
        {endMark}
      </p>
      <div className="mt-0.5 flex flex-wrap gap-2">
        <CommandButton
          command={boundedCommands.approve}
          hasOtherKeys={!isRead}
          {...stateOf("main")}
          onClick={() => press(() => onDecidePlugin(PLUGIN_CHOICES.save), "main")}
        >
          {t("plugin.save")}
        </CommandButton>
        <CommandButton
          command={boundedCommands.decline}
          variant="ghost"
          {...stateOf("discard")}
          onClick={() => press(() => onDecidePlugin(PLUGIN_CHOICES.discard), "discard")}
        >
          {t("plugin.discard")}
        </CommandButton>
      </div>
    </ConfirmationCard>
  )
}

/** What a plugin is for, and what it can do. */
export function PluginList({ plugin }: Pick<InboxItemOf<"plugin">, "plugin">) {
  const t = useAskTexts()
  // Either may be empty: its part then goes away together with its heading, and a plugin with
  // neither renders nothing. Tool names serve as React keys, so they must differ within one
  // plugin. Both summary and names are put through a helper before they are shown.
  const { summary, tools } = plugin
  return (
    <>
      {summary && (
        <p dir="auto" className="[text-align:-webkit-match-parent] wrap-anywhere">
          {showHiddenCharacters(summary)}
        </p>
      )}
      {tools.length > 0 && (
        <div>
          <h3 className="text-ui-xs text-subtle">{t("plugin.tools")}</h3>
          <ul className="grid gap-1 pt-1">
            {tools.map(({ name, changesThings }) => (
              <li key={name} className="flex flex-wrap items-center gap-2 wrap-anywhere">
                <bdi className="first-letter:uppercase">{plain(asAction(name))}</bdi>
                {changesThings && (
                  <SivoBadge color="yellow">{t("plugin.changes_things")}</SivoBadge>
                )}
              </li>
            ))}
          </ul>
        </div>
      )}
    </>
  )
}
