/*
 * Lists the announcements as literal data; the order matters, because the selection takes the
 * first entry that may be shown.
 */
import type { ModalConfig } from "./ModalConfig.ts"

/** All announcements, the most important first. */
export const MODAL_CONFIGS = [
  {
    id: "chatWorkUnification",
    domain: "introductions",
    property: "chatWorkUnificationShownAt",
    productTypes: ["work"],
    isMigrated: true
  },
  {
    id: "workTab",
    domain: "introductions",
    property: "workTabShownAt",
    productTypes: ["chat"],
    isMigrated: false,
    requiredSetting: "workTabEnabled"
  },
  {
    id: "desktopApp",
    domain: "introductions",
    property: "desktopAppShownAt",
    needsDownload: true
  }
] as const satisfies readonly ModalConfig[]

/**
 * The union of the literal ids, which as const keeps from widening to string.
 */
export type ModalId = (typeof MODAL_CONFIGS)[number]["id"]
