/*
 * Gathers helpers and constants in one object and copies its entries onto the global properties of
 * the Vue app, as a side effect of being imported. The types of the templates derive from the same
 * object, so values and types can't drift apart. In `productConst` and `purchaseConst` the lookups
 * are spread last, so a lookup replaces a domain constant of the same name.
 */
import * as validators from '@/core/form/validators'
import * as lookups from '@/core/format/options'
import * as constants from '@/core/request/api-constants'
import { del, get, post, put, request } from '@/core/request/request'
import * as requestRules from '@/core/request/request-rules'
import { upload } from '@/core/request/upload'
import { confirm, hideLoading, loading, modal, toast, toastOk } from '@/core/ui/feedback'
import { ThemePalette } from '@/core/ui/theme'
import * as productConst from '@/domain/product-const'
import * as purchaseConst from '@/domain/purchase-const'
import { enabledRoles, getRole, MODULES, resolveHome, resolveModules, ROLES } from '@/domain/roles'
import * as tradeConst from '@/domain/trade-const'
import { config } from '@/env/config'
import { isImgBroken, markImgBroken } from '@/utils/broken-images'
import { app } from './create-app'
import { putFirstSheetFirst } from './styles/first-sheet'
import './styles/page-elements.css'

/**
 * Functions and constants that templates can use without an import. Not for the home tab: it opens before this file is
 * loaded.
 */
const globals = {
  $http: { request, get, post, put, del, upload },
  $get: get,
  $post: post,
  $put: put,
  $del: del,
  $config: config,
  $const: Object.freeze({
    ...constants,
    ...requestRules,
    tradeConst,
    productConst: Object.freeze({ ...productConst, ...lookups }),
    purchaseConst: Object.freeze({ ...purchaseConst, ...lookups }),
  }),
  $roles: { ROLES, MODULES, getRole, enabledRoles },
  $home: { resolveHome, resolveModules },
  $theme: ThemePalette,
  $ui: { toast, toastOk, confirm, loading, hideLoading, modal },
  $validator: validators,
  isImgBroken,
  markImgBroken,
}

/**
 * An entry that is added to `globals` is typed in templates without further work.
 */
type Globals = typeof globals

/**
 * Merges with Vue's own interface. This works only because the file is a module: its imports make
 * this an augmentation instead of a new declaration of 'vue'.
 */
declare module 'vue' {
  // eslint-disable-next-line @typescript-eslint/no-empty-object-type -- this types Vue's global properties
  interface ComponentCustomProperties extends Globals {}
}

// Copies the entries once, so a later change to `globals` itself would not reach the templates.
Object.assign(app.config.globalProperties, globals)
putFirstSheetFirst()
