/*
 * Answers calls that are not carried out here. Each handler throws METHOD_NOT_SUPPORTED with the
 * reason "not_served_here", and they differ in the message alone. Several names can share one
 * handler because it reads no input and keeps no state.
 */
import { refusal } from "../refuse.ts"

/**
 * Gives back a function instead of throwing at once, since the handlers are built while the module
 * loads. The error is made anew at each call, and the return type `never` lets the same function
 * stand where handlers with different results are expected.
 */
const refuse = (message: string) => (): never => {
  throw refusal("METHOD_NOT_SUPPORTED", "not_served_here", message)
}

const onlyHere = refuse("Only the machine that has it can answer this.")
const processes = refuse("Background process control is only available locally.")
const output = refuse("Background process output is only available locally.")
const apps = refuse("MCP Apps of local servers are only available locally.")

/** What only a machine with the app can answer, by the groups of the contract. */
export const elsewhere = {
  sessions: {
    fork: refuse("Cloud session forking is not implemented yet"),
    compact: refuse("Cloud session compaction is not implemented yet"),
    summarizeConversation: refuse("Cloud session summarizing is not implemented yet"),
    editMessage: refuse("Cloud session rewind is not implemented yet"),
    previewLoopSchedule: onlyHere,
    stopBackgroundProcess: processes,
    backgroundProcessOutput: output,
    followBackgroundProcessOutput: output,
    readMcpAppUiResource: apps,
    readMcpAppResource: apps,
    callMcpAppTool: apps
  },
  projects: { createLocal: onlyHere },
  projectLinks: {
    resolveRoot: onlyHere,
    pickerLoad: onlyHere,
    link: onlyHere,
    unlink: onlyHere,
    createCloudProject: onlyHere,
    setFolders: onlyHere
  },
  hosts: { capabilities: onlyHere },
  sessionConfig: {
    listHostSkills: onlyHere,
    readHostSkill: onlyHere,
    writeHostSkill: onlyHere,
    setHostSkillEnabled: onlyHere,
    deleteHostSkill: onlyHere,
    listHostPlugins: onlyHere,
    readHostPluginDetails: onlyHere,
    setHostPluginEnabled: onlyHere
  },
  pendingAsks: { list: onlyHere, history: onlyHere, answer: onlyHere },
  imports: { start: onlyHere }
}
