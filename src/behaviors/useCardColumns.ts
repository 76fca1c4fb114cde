import { shallowRef, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { loadExtensionFields } from '@/api/common'
import { cardConfig } from '@/api/commonConfig'
import { spreadFieldValues } from './recordFlows'
import { terms } from '@/state/terms'
import type { CardColumn } from '@/types/card'
import type { ExtField } from '@/types/common'
import { createCardLines } from '@/utils/cards/layout'
import type { SavedColumn } from '@/utils/cards/layout'
import { loadAssociationAttrData, prepareAssociations } from '@/utils/extFields'
import { parseNestedJson } from '@/utils/json'

export interface CardSources {
  /** Module whose extension fields the cards can show. */
  moduleName?: MaybeRefOrGetter<string | undefined>
  /** Like `moduleName`, for several modules. Overrides `moduleName` unless it is empty. */
  moduleNameList?: MaybeRefOrGetter<string[] | undefined>
  /** Module name of the saved card layout. */
  cardModuleName: MaybeRefOrGetter<string | undefined>
  /** Columns that the active filter view hides. Ignored if the cards show the default lines. */
  filterViewColumns?: MaybeRefOrGetter<{ cardIndex: string }[] | undefined>
}

/** Converts records to card lines, using the page's columns, the extension fields and the saved card layout. */
export function useCardColumns({ moduleName, moduleNameList, cardModuleName, filterViewColumns }: CardSources) {
  const fields = shallowRef<ExtField[]>([])
  let loadedModules = ''
  let loading = Promise.resolve(true)

  /**
   * Loads the extension fields, unless those of the current modules are already loaded or loading. Resolves with whether
   * they have loaded.
   */
  function loadFieldsData() {
    const moduleNames = toValue(moduleNameList) ?? []
    const modules = (moduleNames.length ? moduleNames : [toValue(moduleName) ?? '']).filter(Boolean)
    if (modules.join() === loadedModules)
      return loading
    loadedModules = modules.join()
    const requests = modules.map(loadExtensionFields)
    const request: Promise<boolean> = Promise.all(requests).then((responses) => {
      // Ignore the response if the modules have changed in the meantime.
      if (request === loading)
        fields.value = prepareAssociations(responses.flatMap(({ data }) => data), 'card')
      return true
    }).catch((reason) => {
      console.log('Failed to load the extension fields', reason)
      if (request === loading)
        loadedModules = ''
      return false
    })
    loading = request
    return loading
  }

  /**
   * Loads the saved card layout. Resolves with undefined if there is no valid one. The cards then show the default
   * lines.
   */
  const loadLayout = () => cardConfig({ module_name: toValue(cardModuleName) ?? '' }).then(({ data }) => {
    const saved = parseNestedJson<SavedColumn[]>(data?.[0]?.json_data)
    return Array.isArray(saved) ? saved : undefined
  }, () => undefined)

  /** Returns the card lines of each row. To load the layout in parallel with the rows, pass the promise as `layout`. */
  async function getColumns(rows: Record<string, any>[], columns: CardColumn[], layout = loadLayout()) {
    const [saved] = await Promise.all([layout, loadFieldsData()])
    const completeRows = rows.map(row => loadAssociationAttrData(fields.value, spreadFieldValues(row)))
    return createCardLines(completeRows, columns, { fields: fields.value, saved, hidden: toValue(filterViewColumns), terms: terms() })
  }

  return { fields, loadFieldsData, loadLayout, getColumns }
}
