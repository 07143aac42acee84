import { readFile } from "node:fs/promises"
import { join } from "node:path"
import { z } from "zod"

const packageSchema = z.object({
  scripts: z.record(z.string(), z.string()).default({}),
  dependencies: z.record(z.string(), z.string()).default({})
})
export type Package = z.infer<typeof packageSchema>

/** What the folder's package.json says. Without one, or with a broken one, it says nothing. */
export async function readPackage(cwd: string): Promise<Package> {
  try {
    return packageSchema.parse(JSON.parse(await readFile(join(cwd, "package.json"), "utf8")))
  } catch {
    return { scripts: {}, dependencies: {} }
  }
}
