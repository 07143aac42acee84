import { PageStore } from "../../../service/account-change/index.ts"

/** The post that somebody is about to answer: its thread takes the focus as soon as it is there. */
export const askedReply = new PageStore<string | null>(null)
