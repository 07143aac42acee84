import { z } from "zod"

/** Where the makers' own people send what they have seen go wrong. */
export const INTERNAL_REPORT_PATH = "/api/desktop/internal-reports"

/** In characters; what is longer is cut. */
export const INTERNAL_REPORT_LIMITS = {
  name: 200,
  excerpt: 500,
  selector: 1000,
  message: 1000,
  path: 500,
  title: 300,
  userAgent: 500
}

/** The larger answers with 413. */
export const REPORT_SCREENSHOT_LIMITS = { maxBytes: 4 * 1024 * 1024 }

const { name, excerpt, selector, message, path, title, userAgent } = INTERNAL_REPORT_LIMITS

const reportScreenshotSchema = z.object({
  dataBase64: z.base64(),
  mimeType: z.enum(["image/jpeg", "image/png"]),
  height: z.int().positive(),
  width: z.int().positive()
})

const reportSelectionSchema = z.object({
  element: z.object({
    accessibleName: z.string().max(name).optional(),
    role: z.string().max(name).optional(),
    selector: z.string().max(selector),
    tag: z.string().max(name),
    testId: z.string().max(name).optional(),
    textExcerpt: z.string().max(excerpt)
  }),
  /** In the viewport. */
  rect: z.object({ height: z.number(), width: z.number(), x: z.number(), y: z.number() }),
  /** The landmark around the element. */
  region: z.string().max(name).optional()
})

const reportSessionEventSchema = z.discriminatedUnion("kind", [
  z.object({
    kind: z.enum(["client_error", "unhandled_rejection"]),
    at: z.iso.datetime(),
    /** Of an error; other things can be thrown, too. */
    name: z.string().max(name).optional(),
    message: z.string().max(message)
  }),
  z.object({
    kind: z.literal("navigation"),
    at: z.iso.datetime(),
    path: z.string().max(path),
    routeTemplate: z.string().max(path)
  })
])

const reportSessionSnapshotSchema = z.object({
  browser: z.object({
    colorScheme: z.enum(["dark", "light"]),
    devicePixelRatio: z.number(),
    language: z.string().max(name),
    timezone: z.string().max(name),
    userAgent: z.string().max(userAgent),
    viewport: z.object({ height: z.number(), width: z.number() })
  }),
  occurredAt: z.iso.datetime(),
  page: z.object({
    path: z.string().max(path),
    /** Without their values. */
    queryKeys: z.array(z.string().max(name)),
    routeTemplate: z.string().max(path),
    title: z.string().max(title)
  }),
  /** The oldest first. */
  recentEvents: z.array(reportSessionEventSchema).max(20)
})

export const internalReportSchema = z.object({
  ...reportSessionSnapshotSchema.shape,
  /** The same when a report is sent again. */
  reportId: z.uuid(),
  description: z.string(),
  clientMetadata: z.record(z.string(), z.string()),
  selection: reportSelectionSchema,
  screenshot: reportScreenshotSchema.optional(),
  /** Why there is no picture. */
  screenshotOmission: z.enum(["too_large", "failed", "removed"]).optional(),
  screenshotFailure: z.string().max(message).optional()
})

export type ReportScreenshot = z.infer<typeof reportScreenshotSchema>
export type ReportSelection = z.infer<typeof reportSelectionSchema>
export type ReportSessionEvent = z.infer<typeof reportSessionEventSchema>
export type ReportSessionSnapshot = z.infer<typeof reportSessionSnapshotSchema>
export type InternalReportSubmission = z.infer<typeof internalReportSchema>
