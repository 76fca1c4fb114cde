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
  /** The module whose extension fields a card can show. */
  moduleName?: MaybeRefOrGetter<string | undefined>
  /** Several modules, where a card shows the fields of more than one. */
  moduleNameList?: MaybeRefOrGetter<string[] | undefined>
  /** The name under which the layout of the cards is saved. */
  cardModuleName: MaybeRefOrGetter<string | undefined>
  /** Columns that a saved filter view takes off the cards. */
  filterViewColumns?: MaybeRefOrGetter<{ cardIndex: string }[] | undefined>
}

/** Turns records into card lines: the page's columns, the enterprise's own fields and its saved layout in one. */
export function useCardColumns({ moduleName, moduleNameList, cardModuleName, filterViewColumns }: CardSources) {
  const fields = shallowRef<ExtField[]>([])
  let asked = ''
  let loading: Promise<void> = Promise.resolve()

  /** The fields come once for each module to which the page turns. */
  function loadFieldsData() {
    const several = toValue(moduleNameList) ?? []
    const modules = (several.length ? several : [toValue(moduleName) ?? '']).filter(Boolean)
    if (modules.join() === asked)
      return loading
    asked = modules.join()
    const lists = modules.map(fieldsOf)
    const question = Promise.all(lists).then((answers) => {
      // The page may have turned to another module meanwhile.
      if (question === loading)
        fields.value = prepare(answers.flatMap(({ data }) => data), 'card')
    }).catch((reason) => {
      console.log('未能加载扩展字段', reason)
      if (question === loading)
        asked = ''
    })
    loading = question
    return loading
  }

  /** A failed or unreadable answer counts as no layout: the cards show their default lines. */
  const loadLayout = () => cardConfig({ module_name: toValue(cardModuleName) ?? '' }).then(({ data }) => {
    const saved = parseTwice<SavedColumn[]>(data?.[0]?.json_data)
    return Array.isArray(saved) ? saved : undefined
  }, () => undefined)

  /** The card lines of each row. Who can, asks for the layout while the rows are still on their way. */
  async function getColumns(rows: Record<string, any>[], columns: CardColumn[], layout = loadLayout()) {
    const [saved] = await Promise.all([layout, loadFieldsData()])
    const filled = rows.map(row => loadAssociationAttrData(fields.value, spreadFieldValues(row)))
    return makeCards(filled, columns, { fields: fields.value, saved, hidden: toValue(filterViewColumns), terms: terms() })
  }

  return { fields, loadFieldsData, loadLayout, getColumns }
}
