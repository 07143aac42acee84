import type { toast } from "sonner"

type ToastPlatform = typeof toast

const { promise, resolve } = Promise.withResolvers<ToastPlatform>()

/** What shows toasts, as soon as the page has a place for them. */
export const toastPlatform: Promise<ToastPlatform> = promise
export const showToastsWith: (platform: ToastPlatform) => void = resolve

/** Editors may bring places for toasts of their own, which would show the app's a second time. */
export const TOASTER_ID = "app"
