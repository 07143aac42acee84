import type { SystemFontStyle } from "#engines/presentation/index.ts"
import type { ScriptSupport } from "./systemFontScripts.ts"
/** The path of the file that writes a script best; undefined when none does. Plain faces go before others. */
export declare function findSystemFont(
  folders: readonly string[],
  support: ScriptSupport,
  style: SystemFontStyle
): Promise<string | undefined>
