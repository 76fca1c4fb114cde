import { shallowRef, toValue } from 'vue'
import type { MaybeRefOrGetter } from 'vue'
import { fieldsOf } from '@/api/common'
import { cardConfig } from '@/api/commonConfig'
import { spreadFieldValues } from './recordFlows'
import { terms } from '@/state/terms'
import type { CardColumn } from '@/types/card'
import type { ExtField } from '@/types/common'
import { makeCards } from '@/utils/cards/layout'
import type { SavedColumn } from '@/utils/cards/layout'
import { loadAssociationAttrData, prepare } from '@/utils/extFields'
import { parseTwice } from '@/utils/json'

export interface CardSources {
  /** Module whose extension fields the cards can show. */
  moduleName?: MaybeRefOrGetter<string | undefined>
  /** Several modules. Overrides `moduleName`. */
  moduleNameList?: MaybeRefOrGetter<string[] | undefined>
  /** Module name of the saved card layout. */
  cardModuleName: MaybeRefOrGetter<string | undefined>
  /** Columns that the active filter view hides. */
  filterViewColumns?: MaybeRefOrGetter<{ cardIndex: string }[] | undefined>
}

/** Converts records to card lines, using the page's columns, the extension fields and the saved card layout. */
export function useCardColumns({ moduleName, moduleNameList, cardModuleName, filterViewColumns }: CardSources) {
  const fields = shallowRef<ExtField[]>([])
  let loadedModules = ''
  let loading: Promise<void> = Promise.resolve()

  /** Loads the extension fields, once per module. */
  function loadFieldsData() {
    const several = toValue(moduleNameList) ?? []
    const modules = (several.length ? several : [toValue(moduleName) ?? '']).filter(Boolean)
    if (modules.join() === loadedModules)
      return loading
    loadedModules = modules.join()
    const lists = modules.map(fieldsOf)
    const request = Promise.all(lists).then((answers) => {
      // Ignore the response if the module has changed in the meantime.
      if (request === loading)
        fields.value = prepare(answers.flatMap(({ data }) => data), 'card')
    }).catch((reason) => {
      console.log('Failed to load the extension fields', reason)
      if (request === loading)
        loadedModules = ''
    })
    loading = request
    return loading
  }

  /** Loads the saved card layout. If there is no valid one, resolves with undefined, for the default lines. */
  const loadLayout = () => cardConfig({ module_name: toValue(cardModuleName) ?? '' }).then(({ data }) => {
    const saved = parseTwice<SavedColumn[]>(data?.[0]?.json_data)
    return Array.isArray(saved) ? saved : undefined
  }, () => undefined)

  /** Returns the card lines of each row. Pass `layout` to load it in parallel with the rows. */
  async function getColumns(rows: Record<string, any>[], columns: CardColumn[], layout = loadLayout()) {
    const [saved] = await Promise.all([layout, loadFieldsData()])
    const filled = rows.map(row => loadAssociationAttrData(fields.value, spreadFieldValues(row)))
    return makeCards(filled, columns, { fields: fields.value, saved, hidden: toValue(filterViewColumns), terms: terms() })
  }

  return { fields, loadFieldsData, loadLayout, getColumns }
}
