/*
 * Hands the undo tests to `repeatAsPlainUser` as a deferred import.
 */
import { repeatAsPlainUser } from "../disk-access/fixtures/plainUser.ts"

await repeatAsPlainUser(() => import("./folderUndo.test.ts"))
