import type { TestProject } from 'vitest/node'
import { serveBuild } from '../scripts/built-app'

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app is, with the sample market behind it. */
    origin: string
  }
}

export default async function setup(project: TestProject) {
  const app = await serveBuild('bare')
  project.provide('origin', app.origin)
  return app.close
}
