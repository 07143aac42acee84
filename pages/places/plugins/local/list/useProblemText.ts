/*
 * Gives back a function that words a problem. A collision gets the titles of the plugins in
 * question, joined into a list; the other kinds double as translation keys, so a new kind needs a
 * text of the same name.
 */
import { useFormatter, useTranslations } from "../../../../base/i18n/index.ts"
import { getTitles, type PluginDirectory } from "../../../../parts/plugins/index.ts"
import type { LocalPluginProblem } from "../model/getLocalPluginProblem.ts"

export function useProblemText(
  directory: PluginDirectory
): (problem: LocalPluginProblem) => string {
  const t = useTranslations("Plugins.local.problem")
  const format = useFormatter()
  return (problem) =>
    problem.kind === "collision"
      ? t("collision", {
          names: format.list(getTitles(directory, problem.names))
        })
      : t(problem.kind)
}
