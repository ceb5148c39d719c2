import type { TestProject } from 'vitest/node'
import { serveBuild } from '../scripts/built-app'

declare module 'vitest' {
  interface ProvidedContext {
    /** The origin at which the built app is served, with the sample market as its back end. */
    origin: string
  }
}

export default async function setup(project: TestProject) {
  const app = await serveBuild('sparse')
  project.provide('origin', app.origin)
  return app.close
}
