import { z } from "zod"

/** Of a task that runs by its own schedule. */
export const taskIdSchema = z.uuid()
