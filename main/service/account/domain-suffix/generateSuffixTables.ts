// Writes suffixTables.json anew from the installed rule list: `node generateSuffixTables.ts` here.
import { execFileSync } from "node:child_process"
import { writeFileSync } from "node:fs"
import { join } from "node:path"
import { makeSuffixTables } from "./makeSuffixTables.ts"
import { readSuffixRules } from "./readSuffixRules.ts"

const file = join(import.meta.dirname, "suffixTables.json")
writeFileSync(file, JSON.stringify(makeSuffixTables(await readSuffixRules())))
execFileSync(join(import.meta.dirname, "../../../../node_modules/.bin/oxfmt"), [file])
