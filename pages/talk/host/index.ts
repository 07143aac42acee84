export { appContextSource, type Carried } from "./appContext.ts"
export { enteredValuesSource } from "./enteredValues.ts"
export { TalkHostContext, useTalkHost, type HostConversation, type TalkHost } from "./TalkHost.ts"
