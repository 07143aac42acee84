/*
 * Loads the inbox page on demand and renders its `InboxPage` export.
 */
import { lazyRouteComponent } from "@tanstack/react-router"
import { loadInbox } from "./loadInbox.ts"

export const InboxRoutePage = lazyRouteComponent(loadInbox, "InboxPage")
