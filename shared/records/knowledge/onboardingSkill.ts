/** The service's own skill that writes the first documents, and goes on with them. */
export const KNOWLEDGE_ONBOARDING_SKILL_ID = "5c111000-0000-4000-8000-000000000006"
