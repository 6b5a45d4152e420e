/*
 * Gathers the code lists that the record modules declare into one object, so that a list can be
 * looked up by a string key. Each list maps codes to labels. The shorthand properties make the key
 * equal to the imported identifier, so renaming an import also changes the lookup name. The spread
 * at the end adds the exports of the statistics module and would replace an earlier entry of the
 * same name. `satisfies` requires a CodeList for each value but keeps the exact keys in the type.
 */
import { PredateLength, PredateStatus } from './appointment'
import { CustomerChoise, CustomSource, PreferLength, PreferScope, PrepayIO } from './cards'
import { HealthCycle, HealthPlanHandle, HealthPlanNotice, InformWay } from './care-plan'
import { InComeOrExpensesFlag, SterlizeFlag } from './clinic-work'
import { Schedule, StopWorkType, WeekNo } from './duty'
import { CheckerChoice, FeeSheetType, PayFlag, PayIO, paytype, PayTypeSales } from './fee'
import { FeedbackState } from './follow-up'
import { InStatus } from './goods-receipt'
import type { CodeList } from './kept'
import { OutmadeChoice, OutmadeState, OutmadeType } from './lab'
import { MobileType } from './messages'
import { Assessment, authorize, DocumentCodeType, FeeDiscountFlag, PredateViewLength, PrintType, QueryOtherOrgPtnFlag, ServiceFeeCommission, StocksOutputAutoFlag } from './organisation'
import { CardType, PatientSource } from './patient'
import { PurchaseState } from './purchase'
import { CallFlag, RegisterTimeType } from './registration'
import * as statistics from './statistics'
import { OutputStatus, OutputType } from './stock-issue'
import { edubackground, Guoji, MinZhu, RegistStatus, Sex, UserType, ZhengZhi } from './user'
import { DetailType, RecordType } from './visit'

/**
 * Object keys are strings at run time, so a lookup with 1 or '1' finds the same label.
 */
const YesOrNo: CodeList = { 0: '否', 1: '是' }

/** Every code list of the clinic under the name that forms and filters ask for. */
export const dictionary = {
  YesOrNo, Sex, RegistStatus, Guoji, MinZhu, ZhengZhi, edubackground, UserType,
  CardType, PatientSource, RecordType, RegisterTimeType, DetailType, CallFlag, FeedbackState, PredateStatus, PredateLength,
  FeeSheetType, PayFlag, PayIO, paytype, PayTypeSales, CheckerChoice,
  PreferLength, PreferScope, PrepayIO, CustomSource, CustomerChoise,
  OutputType, OutputStatus, InStatus, PurchaseState, MobileType, WeekNo, Schedule, StopWorkType,
  FeeDiscountFlag, StocksOutputAutoFlag, DocumentCodeType, PredateViewLength, QueryOtherOrgPtnFlag, PrintType,
  Assessment, authorize, ServiceFeeCommission, SterlizeFlag, InComeOrExpensesFlag,
  OutmadeType, OutmadeState, OutmadeChoice, HealthCycle, HealthPlanNotice, HealthPlanHandle, InformWay,
  ...statistics,
} satisfies Record<string, CodeList>
