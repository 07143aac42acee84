import type { toast } from "sonner"

type ToastPlatform = typeof toast

const { promise, resolve } = Promise.withResolvers<ToastPlatform>()

/** What shows toasts, as soon as the page has a place for them. */
export const toastPlatform: Promise<ToastPlatform> = promise
export const showToastsWith: (platform: ToastPlatform) => void = resolve
