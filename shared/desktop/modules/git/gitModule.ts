/*
 * Declares the git module for sessions: its RPCs and one panel that takes no input and cannot be
 * opened twice.
 */
import { Schema } from "effect"
import { defineOskaModule } from "../OskaModule.ts"
import { GitRpcs } from "./GitRpcs.ts"

export const gitModule = defineOskaModule({
  id: "git",
  scopes: ["session"],
  rpc: GitRpcs,
  panels: {
    git: {
      title: "panel_title",
      location: "right",
      allowMultiple: false,
      openCommandId: "openGitChanges",
      input: Schema.Struct({})
    }
  },
  commands: {}
})
