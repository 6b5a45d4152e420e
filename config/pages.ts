/** Pages that tables and menus led to before they were built. Those that are there by now don't count. */
export const plannedPages: readonly string[] = [
  'app/defaultlogics/Predatep_add2',
  'app/otherlogics/JobSchedu',
  'app/otherlogics/JobSchedu_set',
  'app/otherlogics/KeepAccount_list',
  'app/otherlogics/MassageType_model',
  'app/otherlogics/MessageSub_model',
  'app/otherlogics/Message_List',
  'app/otherlogics/Message_model',
  'app/otherlogics/Message_send',
  'app/otherlogics/SterlizeRecord',
  'app/otherlogics/SterlizeRecord_list',
  'app/otherlogics/Sterlize_add',
  'app/otherlogics/Sterlize_edit',
  'app/otherlogics/Sterlize_info',
  'app/otherlogics/Sterlize_set',
  'app/otherlogics/StopWork_add',
  'app/otherlogics/StopWork_info',
  'app/otherlogics/messageAdd_content',
]

/** The same for areas of the tables. */
export const plannedAreas: readonly string[] = [
  'otherlogics.StopWork',
]
