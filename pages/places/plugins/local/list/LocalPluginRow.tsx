/*
 * Draws one local plugin as a list row with its icon, title, a line of text and a switch. The row
 * holds no state of its own: isOn comes from above and onSwitch reports the wish back. The line of
 * text shows a pending package first, then a problem, then the description. The connect link is
 * there only while the plugin is on.
 */
import type { LocalPlugin } from "#shared/records/local-plugins/LocalPlugin.ts"
import {
  IconTriangleWarning,
  SivoListItem,
  SivoListItemContent,
  SivoListItemDescription,
  SivoListItemLabel,
  SivoListItemLeading,
  SivoListItemTrailing,
  SivoSwitch
} from "../../../../base/design-system/index.ts"
import { useTranslations } from "../../../../base/i18n/index.ts"
import {
  PluginIcon,
  readPluginIcon,
  getPluginTitle,
  getPendingPackage,
  localPluginKey,
  type PluginDirectory
} from "../../../../parts/plugins/index.ts"
import { useAppNavigationActions } from "../../../../service/navigation/index.ts"
import { getLocalPluginProblem } from "../model/getLocalPluginProblem.ts"
import { localPluginHref } from "../model/localPluginHref.ts"
import { LocalPluginPendingStatus, PendingText } from "../ring/PendingText.tsx"
import { RingFill } from "../ring/RingFill.tsx"
import { ConnectLink } from "./ConnectLink.tsx"
import { useProblemText } from "./useProblemText.ts"

/**
 * The row reads isOn and not plugin.enabled, so the switch, the problem and the connect link agree
 * while a change is in flight.
 */
export interface LocalPluginRowProps {
  readonly plugin: LocalPlugin
  /** Also while that is on its way. */
  readonly isOn: boolean
  /**
   * Gets the wanted state, not the present one. It isn't reached from a locked plugin, whose
   * switch is disabled.
   */
  readonly onSwitch: (plugin: LocalPlugin, isOn: boolean) => void
  /**
   * Needed to put a problem into words.
   */
  readonly directory: PluginDirectory
}

/** Leads to the plugin's page. What keeps it from working stands in place of its description. */
export function LocalPluginRow({ plugin, isOn, onSwitch, directory }: LocalPluginRowProps) {
  const t = useTranslations("Plugins.local")
  const { push } = useAppNavigationActions()
  const sayProblem = useProblemText(directory)
  // Beside the title, a plugin with a directoryPath also shows its folder. Empty pieces are
  // skipped, so "/work/tides/" gives "tides", as does "C:\work\tides"; a bare "/" has no piece and
  // is shown whole.
  const title = getPluginTitle(plugin)
  // While this is set, the visible text is hidden from screen readers, and
  // LocalPluginPendingStatus and the ring get the same pending state.
  const pending = getPendingPackage(plugin)
  // A plugin that is off has no problem to report, so its description stays. A problem may wrap
  // over several lines, while other text is cut to one.
  const problem = isOn ? getLocalPluginProblem(plugin) : null
  return (
    <SivoListItem separator={false} onClick={() => push(localPluginHref(plugin))}>
      <SivoListItemLeading isFramed>
        <span className="size-4">
          <PluginIcon icon={readPluginIcon(plugin.icon)} size="fill" />
        </span>
      </SivoListItemLeading>
      <SivoListItemContent direction="column">
        <SivoListItemLabel>
          {title}
          {plugin.directoryPath !== null && (
            <span className="ms-1.5 font-normal text-subtle">{folderOf(plugin.directoryPath)}</span>
          )}
        </SivoListItemLabel>
        <SivoListItemDescription className="flex gap-1.5">
          {problem && (
            <IconTriangleWarning size={14} aria-hidden className="mt-0.5 shrink-0 text-warning" />
          )}
          <span
            className={problem ? "min-w-0 wrap-anywhere" : "truncate"}
            aria-hidden={pending !== null}
          >
            {pending ? (
              <PendingText pending={pending} />
            ) : problem ? (
              sayProblem(problem)
            ) : (
              plugin.description
            )}
          </span>
        </SivoListItemDescription>
      </SivoListItemContent>
      <SivoListItemTrailing>
        <LocalPluginPendingStatus pending={pending} />
        {pending && <RingFill pluginKey={localPluginKey(plugin)} pending={pending} />}
        {isOn && <ConnectLink plugin={plugin} />}
        <SivoSwitch
          aria-label={t("use", { name: title })}
          checked={isOn}
          isDisabled={plugin.locked}
          onCheckedChange={(checked) => onSwitch(plugin, checked)}
        />
      </SivoListItemTrailing>
    </SivoListItem>
  )
}

/** The last piece of a path, of whatever system. */
const folderOf = (path: string): string => path.split(/[\\/]/).findLast(Boolean) ?? path
