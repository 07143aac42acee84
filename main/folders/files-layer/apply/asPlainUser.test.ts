import { repeatAsPlainUser } from "../../disk-access/fixtures/plainUser.ts"

// Not likeAShell: the shell loads its commands when they are first run, and a plain user may be
// unable to read where the packages are.
await repeatAsPlainUser(async () => {
  await import("./applyChangeSet.test.ts")
  await import("./undoLastFirst.test.ts")
})
